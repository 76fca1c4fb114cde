import type { Context } from './context'

type Row = Record<string, any>

/** Gives access to the records of a module, for example for extension fields that link to them. */
interface Module {
  getAll: (context: Context) => Row[]
  select: (context: Context, params?: Row) => Row[]
}

const modules = new Map<string, Module>()

export const registerModule = (name: string, module: Module) => modules.set(name, module)

export const getModule = (name: string) => modules.get(name)

/** Returns the record to which an extension field links, or null if it doesn't exist. */
export function getLinkedRecord(context: Context, module: string, id: unknown) {
  return getModule(module)?.getAll(context).find(row => row.id === Number(id)) ?? null
}
