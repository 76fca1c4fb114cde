import { computed, watch } from 'vue'
import { mallGoodsShoppingCart } from '@/api/publicPortal'
import { useAsyncData } from '@/behaviors/useAsyncData'
import type { CartLine } from '@/types/mall'
import { read, write } from '@/host/storage'

/**
 * Goods in the shopping cart, which is only stored on the phone. Pages always read it from the storage, because saving
 * an older copy could restore goods that have already been ordered.
 */
interface CartEntry { id: number, number: number }

export const getCartEntries = () => read<CartEntry[]>('cartGoodsList') ?? []
const getCount = (id: number) => getCartEntries().find(entry => entry.id === id)?.number ?? 0

/** Sets how many pieces are in the cart. 0 removes the goods. */
export function setCount(id: number, number: number) {
  const entries = getCartEntries()
  const updated = entries.some(entry => entry.id === id)
    ? entries.map(entry => entry.id === id ? { id, number } : entry)
    : [...entries, { id, number }]
  write('cartGoodsList', updated.filter(entry => entry.number > 0))
}

export const addToCart = (id: number) => setCount(id, getCount(id) + 1)

/**
 * Removes these goods from the cart. All others stay, because another browser window may have added goods of a
 * different shop.
 */
export function removeFromCart(lines: { id: number }[]) {
  const remaining = getCartEntries().filter(({ id }) => !lines.some(line => line.id === id))
  write('cartGoodsList', remaining.length ? remaining : undefined)
}

/** Loads the goods in the cart with their current prices. Omits goods that the shop no longer sells. */
export function useCart(getEnterpriseId: () => number | string) {
  const ids = computed(() => getCartEntries().map(({ id }) => id).join(','))
  const { data: goods, failed, load } = useAsyncData(async () => {
    const loadedIds = ids.value
    return { loadedIds, list: loadedIds ? (await mallGoodsShoppingCart({ ids: loadedIds, enterprise_id: getEnterpriseId() })).data : [] }
  })
  const findGoods = (id: number) => goods.value?.list.find(item => item.id === id)
  // Load again if goods are missing, for example because they are new in the cart.
  watch(getCartEntries, entries => entries.every(({ id }) => findGoods(id)) || load())

  const lines = computed(() => getCartEntries().flatMap(({ id, number }): CartLine[] => {
    const goodsItem = findGoods(id)
    return goodsItem ? [{ ...goodsItem, number }] : []
  }))
  /** Loading or error message if the cart isn't empty but no goods are loaded. */
  const statusText = computed(() =>
    lines.value.length || !ids.value || goods.value?.loadedIds === ids.value ? '' : failed.value ? '未能加载购物车，点击重试' : '加载中...')
  return { lines, statusText, load, retry: () => failed.value && load() }
}
