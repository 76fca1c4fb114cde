import { term } from '@/state/terms'
import type { FieldDefinition } from '@/types/common'
import type { Values } from '@/utils/extFields'
import { isNull } from '@/utils/util'
import { getFirstProblem } from '@/utils/validate'
import type { FormRule, Problem } from '@/utils/validate'
import { checkMaximum, createAmountRule } from '../amounts'
import { checkFormulas } from './formulaFields'
import type { GoodsLine } from './goodsLines'
import { priceErrors } from './prices'

const maxAmount = 999999999

function createPartyRules(): FormRule[] {
  return [
    { name: 'customer_id', label: term('customer.name'), must_fill: 1 },
    { name: 'linkman_id', label: '联系人', must_fill: 1 },
  ]
}

/**
 * Returns an error for the first line without a price or quantity. With `needsAmounts`, also returns an error if the
 * backend couldn't calculate the amount of a line.
 */
function checkLines(lines: GoodsLine[], needsAmounts = true): Problem | undefined {
  for (const { unit_price, num, goods } of lines) {
    const missingLabel = isNull(unit_price) ? '价格' : !Number(num) && '数量'
    if (missingLabel)
      return { name: 'item_list', msg: `请输入${term('single.name')}[${goods?.name ?? ''}]的${missingLabel}` }
  }
  if (needsAmounts && lines.some(({ invalid }) => invalid))
    return { name: 'item_list', msg: priceErrors.document }
}

export function checkContract(values: Values, lines: GoodsLine[], fields: FieldDefinition[]): Problem | undefined {
  return checkMaximum(values, 'advance', '预付款金额最大不能超过', maxAmount)
    ?? checkMaximum(values, 'money', '合同金额最大不能超过', maxAmount)
    ?? getFirstProblem(
      values,
      [...createPartyRules(), createAmountRule('money', '合同金额'), createAmountRule('advance', '预付金额')],
      fields,
    )
    ?? checkFormulas(values, fields)
    ?? (Number(values.advance) > Number(values.money) ? { name: 'advance', msg: '预付款金额不能大于合同金额' } : undefined)
    ?? checkLines(lines)
}

/** `isTotalOfLines` is whether the amount of the quotation is the total of its lines. */
export function checkQuotation(values: Values, lines: GoodsLine[], fields: FieldDefinition[], isTotalOfLines = false): Problem | undefined {
  return checkMaximum(values, 'money', '合同金额最大不能超过', maxAmount)
    ?? getFirstProblem(
      values,
      [...createPartyRules(), createAmountRule('money', '报价金额'), { name: 'sales_user_id', label: '业务员', must_fill: 1 }],
      fields,
    )
    ?? checkFormulas(values, fields)
    ?? checkLines(lines, isTotalOfLines)
}
