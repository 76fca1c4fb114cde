export function devLog(...values: unknown[]) {
  if (import.meta.env.DEV)
    console.log(...values)
}
