import type { Context } from './context'

type Row = Record<string, any>

/** The records that fields link to, by the name of their module. */
interface Module {
  all: (context: Context) => Row[]
  select: (context: Context, params?: Row) => Row[]
}

const modules = new Map<string, Module>()

export const register = (name: string, module: Module) => modules.set(name, module)

export const moduleOf = (name: string) => modules.get(name)

/** A record as the fields that link to it show it; null when there is none. */
export function describeRecord(context: Context, module: string, id: unknown) {
  return moduleOf(module)?.all(context).find(row => row.id === Number(id)) ?? null
}
