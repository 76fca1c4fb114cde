import { computed, proxyRefs, shallowRef } from 'vue'
import { openPage } from '@/behaviors/pageChannel'
import type { ResponseEnvelope } from '@/types/common'
import type { LinePrice } from '@/types/crm'
import type { Goods } from '@/types/goods'
import { sumField } from '@/utils/decimal'
import { updateSelection } from './goodsLines'
import type { GoodsLine } from './goodsLines'
import { toRequestLine } from './lineForm'
import { applyPrices } from './prices'

interface Options {
  /** API operation that calculates the prices of several lines. */
  calculatePrices: (params: { data: object[] }) => Promise<ResponseEnvelope<LinePrice[]>>
  createLine: (goods: Goods) => GoodsLine
}

/** Manages the goods lines of a contract or quotation form. */
export function useGoodsLines({ calculatePrices, createLine }: Options) {
  const lines = shallowRef<GoodsLine[]>([])

  /**
   * Loads the prices of all lines, except for `invalid` ones, which the user has to edit first. Lines that the user
   * edits in the meantime keep the price from their edit page.
   */
  async function loadPrices() {
    const requested = lines.value.filter(({ invalid }) => !invalid)
    if (!requested.length)
      return
    const { data } = await calculatePrices({ data: requested.map(toRequestLine) })
    const priced = applyPrices(requested, data)
    lines.value = lines.value.map(line => priced[requested.indexOf(line)] ?? line)
  }

  /** Ignores failures: the request has already shown the error, and missing prices are loaded again before saving. */
  const tryToLoadPrices = () => loadPrices().catch(reason => console.log('Failed to calculate the prices', reason))

  function openSelector() {
    // The form shows the newest line first, the selector adds it last.
    const oldestFirst = [...lines.value].reverse()
    openPage('/packageSelector/GoodsSelector?from_page=customer_contract', { channelValue: {
      value: oldestFirst.map(({ goods_id }) => goods_id),
      valueStr: oldestFirst.map(({ title }) => title),
      isInDel: false,
      isMulti: true,
      pageType: 'contractGoods',
    } }, {
      changeBack({ value, itemList }: { value: number[], itemList: Goods[] }) {
        lines.value = updateSelection(lines.value, value, itemList, createLine)
        tryToLoadPrices()
      },
    })
  }

  return proxyRefs({
    lines,
    /** Total after discounts. Not computed, because computed values no longer change if the user leaves the page. */
    get money() { return sumField(lines.value, 'after_discount_money') },
    count: computed(() => sumField(lines.value, 'num')),
    setLines: (newLines: GoodsLine[]) => { lines.value = newLines },
    openSelector,
    loadPrices,
    tryToLoadPrices,
  })
}

export type GoodsLines = ReturnType<typeof useGoodsLines>
