import { fieldFormula } from '@/api/common'
import type { FieldDefinition } from '@/types/common'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'
import { parseFloatBySystem } from '@/utils/number'
import { firstProblem } from '@/utils/validate'
import { evaluateFormula } from './formula'
import type { FormulaValue } from './formula'

/** What a formula field shows when its formula has no value. */
export const invalidFormula = '无效计算属性'

/** Whose formulas are computed: a document takes a missing result for 0 and reads a text by the number it begins with. */
type FormulaOwner = 'line' | 'document'

function isValid(value: FormulaValue, owner: FormulaOwner) {
  if (value === '')
    return false
  if (owner === 'document')
    return !Number.isNaN(Number(parseFloatBySystem(value, 8)))
  return Boolean(String(value).trim()) && !Number.isNaN(Number(value))
}

export function formulaResult(formula: string, precision: number, owner: FormulaOwner) {
  const results = evaluateFormula(formula)
  return results && isValid(results[0], owner) ? parseFloatBySystem(results[0], precision) : invalidFormula
}

/**
 * The values of all formula fields by the fields' names. The backend puts the form's values into the formulas;
 * rejects when it does not answer.
 */
export async function computeFormulaFields(fields: FieldDefinition[], values: Values, owner: FormulaOwner): Promise<Values> {
  const precisions = new Map(fields.filter(({ type }) => type === 'formula').map(({ id, data }) =>
    [id, Number(parseJson<{ precision?: number | string }>(data, {}).precision) || 0]))
  if (!precisions.size)
    return {}
  const { data } = await fieldFormula({ ids: [...precisions.keys()], data: values })
  const precisionOf = (id: unknown) => [...precisions].find(([asked]) => String(asked) === String(id))?.[1] ?? 8
  return Object.fromEntries(data.map(({ id, name, formula }) => [name, formulaResult(formula, precisionOf(id), owner)]))
}

/** A formula that must have a result, and has none. */
export const formulaProblem = (values: Values, fields: FieldDefinition[]) => firstProblem(values, fields.filter(({ type }) => type === 'formula'))

/** The values as they are sent: a formula without a value leaves its field empty. */
export function withoutInvalid(values: Values): Values {
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, value === invalidFormula ? '' : value]))
}
