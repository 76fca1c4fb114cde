import { computed, shallowRef } from 'vue'
import { miniFindCodeByQrId, miniFindSingleByCode } from '@/api/publicSingle'
import { scanQrCode } from '@/app/scanCodes'
import { loadOnce } from '@/behaviors/sending'
import { openPage } from '@/behaviors/pageChannel'
import { textOrNone } from '@/components/selector/recordLines'
import type { RecordLines } from '@/components/selector/recordLines'
import { siteInfo } from '@/siteInfo'
import { showError, showFormError } from '@/state/messages'
import { label, term } from '@/state/terms'
import type { Goods } from '@/types/goods'
import type { AddedProduct } from '@/types/portal'
import { queryString } from '@/utils/text'
import { UserError } from '@/utils/userError'

/** Shown if goods have no image, or if it fails to load. */
const defaultImage = `${siteInfo.wechatImgRoot}goods-default.png`

type ItemRow = RecordLines & { id: number }

function removeDuplicates(products: AddedProduct[]) {
  return products.filter(({ id }, index) => products.findIndex(other => other.id === id) === index)
}

function createRow(id: number, goods?: Partial<Goods> | null, code?: string, codeLabel = '编号 '): ItemRow {
  return {
    id,
    title: textOrNone(goods?.name),
    lines: [['规格 ', goods?.standard], ...(code === undefined ? [] : [[codeLabel, code] as [string, string]])],
    image: goods?.avatars?.[0] || defaultImage,
    fallbackImage: defaultImage,
  }
}

/**
 * Manages the products of a request. The customer scans or selects them. With `onlyOne`, a new product replaces the
 * previous one.
 */
export function useProducts(getCustomer: () => { enterpriseId?: number, userId?: number }, onlyOne = false) {
  /** Products from `add`: scanned, passed by the page or, with `onlyOne`, selected. */
  const added = shallowRef<AddedProduct[]>([])
  /** Products from the selector. Not used with `onlyOne`. The selector always returns the whole selection. */
  const selected = shallowRef<AddedProduct[]>([])
  const products = computed(() => removeDuplicates([...added.value, ...selected.value]))
  const ids = computed(() => products.value.map(({ id }) => id))
  /** `customer_id` of the products. Not the `userId` of the person who sends the request. */
  const customerId = computed(() => [...selected.value, ...added.value].find(({ customer_id }) => customer_id)?.customer_id)

  /** Adds a product. Without `onlyOne`, rejects duplicates and products of a different customer. */
  function add(product: AddedProduct) {
    if (onlyOne)
      added.value = [product]
    else if (product.customer_id && products.value.length && product.customer_id !== customerId.value)
      showError(`您当前扫码的设备与已添加的设备不属于同一个${term('customer.name')}，请单独扫码${term('report.repair')}！`)
    else if (products.value.some(({ id }) => id === product.id))
      showFormError('已添加此设备')
    else
      added.value = [...added.value, product]
  }

  async function findByCode(code: string) {
    // Products may have no number. For an empty number, the backend would return one of them, even if it belongs to
    // another customer.
    const data = code ? (await miniFindSingleByCode({ enterprise_id: getCustomer().enterpriseId, code })).data : undefined
    // Some backends return an empty list if there is no such product.
    if (!data?.id)
      throw new UserError(`未找到${term('single.name')}`)
    return data
  }

  const addByQrId = loadOnce(async (qr_id: string) => {
    const { data: code } = await miniFindCodeByQrId({ qr_id, enterprise_id: getCustomer().enterpriseId })
    return findByCode(code)
  }, add)

  async function scan() {
    const text = await scanQrCode()
    if (text === undefined)
      return
    // In a browser without a camera, the customer types the text of the QR code, or only the ID in it.
    const qrId = queryString(text, 'qr_id') || /^\w+$/.exec(text)?.[0]
    if (qrId)
      addByQrId(qrId)
    else
      showFormError('二维码参数错误')
  }

  function openSelector() {
    const { enterpriseId, userId } = getCustomer()
    if (onlyOne) {
      return openPage(
        '/packageSelector/DeviceUserRepairSelector',
        { channelValue: { value: ids.value, isMulti: false, enterpriseId, customerId: userId, isGoods: true } },
        { changeBack: ({ item }: { item: AddedProduct }) => add(item) },
      )
    }
    const previous = selected.value
    const initialSelection = previous.length > 0
      && { value: previous.map(({ id }) => id), valueStr: previous.map(({ goods }) => goods?.name ?? '') }
    openPage(
      '/packageSelector/DeviceUserRepairSelector',
      { channelValue: { isMulti: true, enterpriseId, customerId: userId, ...initialSelection } },
      {
        changeBack({ value, valueArr }: { value: number[], valueArr: { device?: AddedProduct }[] }) {
          // `valueArr` only contains products that the selector has loaded since it was opened.
          const knownProducts = [...valueArr.flatMap(({ device }) => device ?? []), ...previous]
          selected.value = value.flatMap(id => knownProducts.find(product => product.id === id) ?? [])
          if (selected.value.some(({ id }) => added.value.some(product => product.id === id)))
            showFormError('已添加的设备，不再重复添加')
        },
      },
    )
  }

  function remove(removedId: number) {
    for (const list of [added, selected])
      list.value = list.value.filter(({ id }) => id !== removedId)
  }

  return {
    ids,
    rows: computed(() =>
      products.value.map(({ id, goods, code }) => createRow(id, goods, code, onlyOne ? label('goods.name&&编号 ') : undefined))),
    customerId,
    add,
    /** Adds the product with this number. Shows no loading message, because the page already shows one. */
    addByCode: loadOnce(findByCode, add, ''),
    scan,
    openSelector,
    remove,
  }
}

/** Manages the goods that a customer adds to a request. */
export function useGoods() {
  const goods = shallowRef<Goods[]>([])
  const ids = computed(() => goods.value.map(({ id }) => id))

  function openSelector() {
    const initialState = {
      value: ids.value,
      valueStr: goods.value.map(({ name }) => name),
      itemList: goods.value,
      checkedInfo: goods.value,
      isMulti: true,
    }
    openPage('/packageSelector/GoodsRepairSelector', { channelValue: initialState }, {
      changeBack({ value, itemList }: { value: number[], itemList: Goods[] }) {
        goods.value = itemList.filter(({ id }) => value.includes(id))
      },
    })
  }

  return {
    ids,
    rows: computed(() => goods.value.map(goodsItem => createRow(goodsItem.id, goodsItem))),
    openSelector,
    remove: (removedId: number) => { goods.value = goods.value.filter(({ id }) => id !== removedId) },
  }
}
