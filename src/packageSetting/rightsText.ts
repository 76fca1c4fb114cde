import type { RightsFunction } from '@/types/user'
import { arrayToTree } from '@/utils/util'

/**
 * What somebody may do, as text and as switches. The text names the ticked groups and functions, in the order of the
 * catalogue: "1,11|3,12" is group 1 with function 11 for the records of all, and function 12.
 */

interface FunNode extends RightsFunction {
  checked: boolean
  /** The scopes that are offered now. */
  radioGroup: { key: number, name: string }[]
  /** The chosen scope, 0 without one. */
  radioValue: number
}

export interface FunGroup extends Pick<RightsFunction, 'id' | 'name'> {
  checked: boolean
  children: FunNode[]
}

/** Whose records a function covers. A larger number is wider. */
const scopeNames: Record<number, string> = { 1: '个人', 2: '团队', 3: '全部' }

const scopesOf = ({ fun_data_permission }: RightsFunction) => (fun_data_permission ?? []).map(({ data_permission }) => data_permission)
const radiosOf = (fun: RightsFunction) => scopesOf(fun).map(key => ({ key, name: scopeNames[key] }))
const widestOf = (fun: RightsFunction) => Math.max(0, ...scopesOf(fun))

/** The scopes of the functions that a text names, 0 for one without. */
function readText(text: string) {
  const entries = text.split(',').filter(Boolean).map(entry => entry.split('|').map(Number))
  return new Map(entries.map(([id, scope]) => [id, scope || 0]))
}

/** The catalogue with its ticks. A group counts as ticked with any of its functions; a founder may do everything. */
export function load(catalogue: RightsFunction[], text = '', isFounder = false): FunGroup[] {
  const granted = readText(text)
  return arrayToTree(catalogue.map(row => ({ ...row }))).map(({ id, name, children = [] }) => {
    const functions = children.map((fun): FunNode => {
      const scope = isFounder ? widestOf(fun) : granted.get(fun.id)
      return { ...fun, checked: scope !== undefined, radioGroup: scope ? radiosOf(fun) : [], radioValue: scope ?? 0 }
    })
    return { id, name, checked: functions.some(({ checked }) => checked), children: functions }
  })
}

function change(groups: FunGroup[], id: number, to: (fun: FunNode) => FunNode) {
  return groups.map(group => group.children.some(fun => fun.id === id) ? { ...group, children: group.children.map(fun => fun.id === id ? to(fun) : fun) } : group)
}

/** Switches a function on, for as many records as it can, or off. From then on its group is ticked only with all of its functions. */
export function flip(groups: FunGroup[], id: number): FunGroup[] {
  const flipped = change(groups, id, fun => fun.checked
    ? { ...fun, checked: false, radioGroup: [] }
    : { ...fun, checked: true, radioGroup: radiosOf(fun), radioValue: widestOf(fun) || fun.radioValue })
  return flipped.map((group, at) => group === groups[at] ? group : { ...group, checked: group.children.every(({ checked }) => checked) })
}

export const choose = (groups: FunGroup[], id: number, radioValue: number) => change(groups, id, fun => ({ ...fun, radioValue }))

export function build(groups: FunGroup[]) {
  return groups.flatMap(({ id, checked, children }) => [
    ...(checked ? [id] : []),
    ...children.filter(fun => fun.checked).map(({ id, radioValue }) => radioValue ? `${id}|${radioValue}` : id),
  ]).join(',')
}
