import { fieldFormula } from '@/api/common'
import type { FieldDefinition } from '@/types/common'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'
import { parseFloatBySystem } from '@/utils/number'
import { getFirstProblem } from '@/utils/validate'
import { evaluateFormula } from './formula'
import type { FormulaValue } from './formula'

/** Text that replaces an invalid formula result, or an amount of 0 in a goods line. */
export const invalidFormula = '无效计算属性'

/**
 * Where the formula field is: in a contract or quotation ("document"), or in one of its goods lines. Some results are
 * only valid in a document: NaN counts as 0, and a text as the number that it starts with.
 */
type FormulaOwner = 'line' | 'document'

function isValid(value: FormulaValue, owner: FormulaOwner) {
  if (value === '')
    return false
  if (owner === 'document')
    return !Number.isNaN(Number(parseFloatBySystem(value, 8)))
  return Boolean(String(value).trim()) && !Number.isNaN(Number(value))
}

export function getFormulaResult(formula: string, precision: number, owner: FormulaOwner) {
  const results = evaluateFormula(formula)
  return results && isValid(results[0], owner) ? parseFloatBySystem(results[0], precision) : invalidFormula
}

/**
 * Calculates all formula fields and returns their values by field name. The backend inserts the form's values into the
 * formulas. Rejects if that request fails.
 */
export async function computeFormulaFields(fields: FieldDefinition[], values: Values, owner: FormulaOwner): Promise<Values> {
  const precisions = new Map(fields.filter(({ type }) => type === 'formula').map(({ id, data }) =>
    [id, Number(parseJson<{ precision?: number | string }>(data, {}).precision) || 0]))
  if (!precisions.size)
    return {}
  const { data } = await fieldFormula({ ids: [...precisions.keys()], data: values })
  const getPrecision = (id: unknown) => [...precisions].find(([fieldId]) => String(fieldId) === String(id))?.[1] ?? 8
  return Object.fromEntries(data.map(({ id, name, formula }) => [name, getFormulaResult(formula, getPrecision(id), owner)]))
}

/** Returns an error if a required formula has no result. */
export function checkFormulas(values: Values, fields: FieldDefinition[]) {
  return getFirstProblem(values, fields.filter(({ type }) => type === 'formula'))
}

/** Empties formula fields without a valid result, so that `invalidFormula` isn't saved. */
export function clearInvalidFormulas(values: Values): Values {
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, value === invalidFormula ? '' : value]))
}
