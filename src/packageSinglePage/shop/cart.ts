import { computed, watch } from 'vue'
import { mallGoodsShoppingCart } from '@/api/publicPortal'
import { useAsyncData } from '@/behaviors/useAsyncData'
import type { CartLine } from '@/types/mall'
import { read, write } from '@/host/storage'

/** The cart lies on the device alone. All pages read it there, so that none can bring back what was ordered. */
interface CartEntry { id: number, number: number }

export const cartEntries = () => read<CartEntry[]>('cartGoodsList') ?? []
const numberOf = (id: number) => cartEntries().find(entry => entry.id === id)?.number ?? 0

/** 0 takes the goods out of the cart. */
export function setNumber(id: number, number: number) {
  const others = cartEntries()
  const changed = others.some(entry => entry.id === id) ? others.map(entry => entry.id === id ? { id, number } : entry) : [...others, { id, number }]
  write('cartGoodsList', changed.filter(entry => entry.number > 0))
}

export const addPiece = (id: number) => setNumber(id, numberOf(id) + 1)

/** Goods of another shop stay, which may be open in a window beside this one. */
export function takeOut(lines: { id: number }[]) {
  const others = cartEntries().filter(({ id }) => !lines.some(line => line.id === id))
  write('cartGoodsList', others.length ? others : undefined)
}

/** The goods of the cart, always as the shop sells them now. What it sells no longer is not shown and not ordered. */
export function useCart(enterprise_id: () => number | string) {
  const ids = computed(() => cartEntries().map(({ id }) => id).join(','))
  const { data: goods, failed, load } = useAsyncData(async () => {
    const asked = ids.value
    return { asked, list: asked ? (await mallGoodsShoppingCart({ ids: asked, enterprise_id: enterprise_id() })).data : [] }
  })
  const find = (id: number) => goods.value?.list.find(item => item.id === id)
  // Also what an earlier failure has left out.
  watch(cartEntries, entries => entries.every(({ id }) => find(id)) || load())

  const lines = computed(() => cartEntries().flatMap(({ id, number }): CartLine[] => {
    const known = find(id)
    return known ? [{ ...known, number }] : []
  }))
  /** Why nothing of a filled cart is shown. */
  const missing = computed(() => lines.value.length || !ids.value || goods.value?.asked === ids.value ? '' : failed.value ? '未能加载购物车，点击重试' : '加载中...')
  return { lines, missing, load, retry: () => failed.value && load() }
}
