/** The cells of a month under the days of the week from Sunday on; those before the first day are empty. */
export function monthCells(year: number, month: number): (number | undefined)[] {
  const before = new Date(year, month - 1, 1).getDay()
  const days = new Date(year, month, 0).getDate()
  return Array.from({ length: before + days }, (_, at) => at < before ? undefined : at - before + 1)
}

/** The month that lies some months away. */
export function monthAt(year: number, month: number, distance: number) {
  const date = new Date(year, month - 1 + distance, 1)
  return { year: date.getFullYear(), month: date.getMonth() + 1 }
}
