import { computed, ref, shallowRef, watch } from 'vue'
import { getByModule } from '@/api/commonConfig'
import { loadOnce } from '@/behaviors/sending'
import { useEditRecord } from '@/behaviors/useEditRecord'
import { useFieldsForm } from '@/behaviors/useFieldsForm'
import { useRecord } from '@/behaviors/useRecord'
import type EditPage from '@/components/form/EditPage.vue'
import { showFormError } from '@/state/messages'
import { term } from '@/state/terms'
import type { ResponseEnvelope } from '@/types/common'
import type { ContractQuotationBill, CustomerContract, LinePrice } from '@/types/crm'
import { sumField } from '@/utils/decimal'
import type { Values } from '@/utils/extFields'
import { getFullNum } from '@/utils/number'
import type { Problem } from '@/utils/validate'
import { clearInvalidFormulas, computeFormulaFields } from './formulaFields'
import { createGoodsLine, prepareLines } from './goodsLines'
import type { GoodsLine } from './goodsLines'
import { toRequestLine } from './lineForm'
import { useGoodsLines } from './useGoodsLines'
import { useParty } from './useParty'

interface Options<T> {
  kind: 'customer_contract' | 'contract_quotation_bill'
  detail: (params: { id: string }) => Promise<ResponseEnvelope<T>>
  calculatePrices: (params: { data: object[] }) => Promise<ResponseEnvelope<LinePrice[]>>
  /** Returns the initial values of a new document. */
  getInitialValues?: () => Partial<T>
  /** Whether the page calls `initialize` itself, with values from another document. Default: false. */
  isCopy?: () => boolean
}

/**
 * Manages the parts that the contract and quotation forms have in common: customer, goods lines, prices and formulas.
 */
export function useSalesForm<T extends CustomerContract | ContractQuotationBill>(
  { kind, detail, calculatePrices, getInitialValues, isCopy = () => false }: Options<T>,
) {
  const editRecord = useEditRecord<T>({
    module: kind,
    detail,
    getInitialValues,
    toRequestValues: ({ item_list = [], money }) => toLineParameters(prepareLines(item_list, 'edit'), money),
  })
  const lineFields = useFieldsForm(['goods', `${kind}_item`])
  const settings = useRecord(() =>
    getByModule({ module: 'enterprise_config' }).then(response => ({ ...response, data: response.data ?? {} })))
  settings.load()

  const party = useParty()
  const goods = useGoodsLines({
    calculatePrices,
    createLine: (selected) => {
      const line = createGoodsLine(selected)
      return {
        ...line,
        // Quotations show the unit price until the backend has calculated the price.
        ...(kind === 'contract_quotation_bill' && { after_discount_money: Number(line.unit_price) || 0 }),
        ...(editRecord.id.value && { [`${kind}_id`]: Number(editRecord.id.value) }),
      }
    },
  })

  /** Set by the page with `ref="form"`. */
  const form = ref<InstanceType<typeof EditPage>>()
  const initialDocument = shallowRef<Partial<T>>()
  const enteredMoney = ref<number | string>('')

  const itemFields = computed(() => lineFields.fieldsConcat.value.filter(({ module }) => module !== 'goods'))
  const isReady = computed(() =>
    Boolean(editRecord.record.value && settings.isLoaded && lineFields.fields.value && !lineFields.failed.value))
  /** Whether the enterprise calculates the amount from the goods lines. Otherwise the user enters it. */
  const isTotalOfLines = computed(() =>
    Boolean((settings.data?.enterprise_config as Values | null)?.is_automatic_calculate_customer_contract_money))
  const money = computed(() => isTotalOfLines.value ? goods.money : enteredMoney.value)

  function initialize(document: Partial<T>, lines: GoodsLine[]) {
    initialDocument.value = document
    enteredMoney.value = document.money ?? ''
    goods.setLines(lines)
    if (document.customer_id)
      party.setFromDocument(document)
  }

  watch(isReady, () => {
    if (isReady.value && !initialDocument.value && !isCopy())
      initialize(editRecord.record.value!, prepareLines(editRecord.record.value!.item_list ?? [], 'edit'))
  })

  function load() {
    editRecord.load()
    if (lineFields.failed.value)
      lineFields.load()
    if (settings.failed)
      settings.load()
  }

  /** Returns the request values of the goods lines and their totals. */
  function toLineParameters(lines: GoodsLine[], enteredAmount: unknown): Values {
    return {
      money: isTotalOfLines.value ? String(getFullNum(sumField(lines, 'after_discount_money'))) : enteredAmount,
      [kind === 'customer_contract' ? 'sale_total' : 'sale_total_num']: sumField(lines, 'num'),
      ...(lines.length && { item_list: lines.map(toRequestLine) }),
    }
  }

  /** Returns the request values of the form. Loads missing prices first. */
  async function collectValues(entered: Values): Promise<Values> {
    if (goods.lines.some(({ isUnpriced }) => isUnpriced))
      await goods.loadPrices()
    return { ...entered, ...party.toParameters(), id: editRecord.id.value, ...toLineParameters(goods.lines, entered.money) }
  }

  /** Calculates the formulas, shows the results in the form and adds them to the request values. */
  async function applyFormulas({ item_list, ...values }: Values): Promise<Values> {
    const formulas = await computeFormulaFields(editRecord.fields.value, values, 'document')
    form.value?.set(formulas)
    return clearInvalidFormulas({ ...values, ...formulas, ...(item_list && { item_list }) })
  }

  /** In WeChat, users can leave the page while the form is being checked. They still have to see the error. */
  const showProblem = (problem: Problem) => form.value ? form.value.showProblem(problem) : showFormError(problem.msg)

  /**
   * Returns the values to save. Returns undefined if the total has changed while loading prices, because the user has
   * to check it first.
   */
  async function prepareValues(entered: Values) {
    const previousTotal = goods.money
    const values = await applyFormulas(await editRecord.mergeLatest(await collectValues(entered)))
    if (goods.money === previousTotal)
      return values
    showProblem({ name: 'item_list', msg: `${term('goods.name')}金额已更新，请核对后再次提交` })
  }

  return {
    id: editRecord.id,
    form,
    /** Includes the selected customer, because extension fields can copy its values. */
    record: computed(() =>
      initialDocument.value && { ...initialDocument.value, customer_id: party.customer?.id, customer: party.customer }),
    failed: computed(() => editRecord.failed.value || lineFields.failed.value || settings.failed),
    load,
    fields: editRecord.fields,
    goodsFields: computed(() => lineFields.fields.value ?? []),
    itemFields,
    isReady,
    initialize,
    party,
    goods,
    money,
    enteredMoney,
    isTotalOfLines,
    showProblem,
    prepareValues,
    computeFormulas: loadOnce(async () => applyFormulas(await collectValues(form.value!.values())), undefined, '计算中...'),
  }
}
