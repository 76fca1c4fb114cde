import { computed, watch } from 'vue'
import { mallGoodsShoppingCart } from '@/api/publicPortal'
import { useAsyncData } from '@/behaviors/useAsyncData'
import type { CartLine } from '@/types/mall'
import { read, write } from '@/host/storage'

/**
 * Goods in the shopping cart, which is only stored on the device. Pages don't keep a copy of it, because that could
 * restore goods that have already been ordered.
 */
interface CartEntry { id: number, number: number }

export const cartEntries = () => read<CartEntry[]>('cartGoodsList') ?? []
const numberOf = (id: number) => cartEntries().find(entry => entry.id === id)?.number ?? 0

/** Sets how many pieces are in the cart. 0 removes the goods. */
export function setNumber(id: number, number: number) {
  const others = cartEntries()
  const changed = others.some(entry => entry.id === id) ? others.map(entry => entry.id === id ? { id, number } : entry) : [...others, { id, number }]
  write('cartGoodsList', changed.filter(entry => entry.number > 0))
}

export const addPiece = (id: number) => setNumber(id, numberOf(id) + 1)

/**
 * Removes goods from the cart. Others stay, because another browser window may have added goods of a different shop.
 */
export function takeOut(lines: { id: number }[]) {
  const others = cartEntries().filter(({ id }) => !lines.some(line => line.id === id))
  write('cartGoodsList', others.length ? others : undefined)
}

/** Loads the goods in the cart with their current prices. Omits goods that the shop no longer sells. */
export function useCart(enterprise_id: () => number | string) {
  const ids = computed(() => cartEntries().map(({ id }) => id).join(','))
  const { data: goods, failed, load } = useAsyncData(async () => {
    const asked = ids.value
    return { asked, list: asked ? (await mallGoodsShoppingCart({ ids: asked, enterprise_id: enterprise_id() })).data : [] }
  })
  const find = (id: number) => goods.value?.list.find(item => item.id === id)
  // Load the goods that are missing, including those of an earlier request that has failed.
  watch(cartEntries, entries => entries.every(({ id }) => find(id)) || load())

  const lines = computed(() => cartEntries().flatMap(({ id, number }): CartLine[] => {
    const known = find(id)
    return known ? [{ ...known, number }] : []
  }))
  /** Loading or error message if the cart isn't empty but no goods are loaded. */
  const missing = computed(() => lines.value.length || !ids.value || goods.value?.asked === ids.value ? '' : failed.value ? '未能加载购物车，点击重试' : '加载中...')
  return { lines, missing, load, retry: () => failed.value && load() }
}
