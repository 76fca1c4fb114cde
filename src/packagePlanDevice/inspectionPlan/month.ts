/** Returns the days of a month for a calendar whose weeks start on Sunday. Cells before the first day are undefined. */
export function getMonthCells(year: number, month: number): (number | undefined)[] {
  const emptyCount = new Date(year, month - 1, 1).getDay()
  const days = new Date(year, month, 0).getDate()
  return Array.from({ length: emptyCount + days }, (_, index) => index < emptyCount ? undefined : index - emptyCount + 1)
}

/** Returns the month that is `distance` months later, or earlier if negative. */
export function addMonths(year: number, month: number, distance: number) {
  const date = new Date(year, month - 1 + distance, 1)
  return { year: date.getFullYear(), month: date.getMonth() + 1 }
}
