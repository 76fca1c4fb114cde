import { onShow } from '@dcloudio/uni-app'
import { mapClient } from '@/app/branding'
import type { NamedPoint } from '@/app/geocoding'
import { pointText, reverseGeocoder } from '@/app/geocoding'
import { neededRegions, regions } from '@/app/regions'
import { loadOnce } from '@/behaviors/sending'
import { useFieldValue } from '@/behaviors/useFieldValue'
import { getMapPluginPage, takePluginPlace } from '@/host/mapPlugin'
import { navigateTo } from '@/state/navigation'
import type { Bool, Region } from '@/types/common'
import type { Address } from '@/types/crm'
import type { PickedPlace } from '@/types/place'
import { read, remove } from '@/host/storage'
import { nodesOf, regionNames } from '../picker/cascade'
import { pathTo } from '../picker/drillDown'

/** An address as forms hold it: typed by hand, or a point that was picked on the map. */
export interface AddressForm {
  /** Codes of province, city and district. */
  region: number[]
  address: string
  /** 1: a point picked on the map. */
  is_accurate: Bool
  /** Longitude and latitude joined by ",". */
  location: string
  /** What stands over the street of such a point. */
  region_address: string
  /** The district of a point that was picked just now, 0 where the map knows none. */
  picked_code?: number
}

const none: AddressForm = { region: [], address: '', is_accurate: 2, location: '', region_address: '' }

export function toForm(stored?: Partial<Address> | null): AddressForm {
  const { province_code, city_code, area_code, address = '', full_address = '', location = '', is_accurate } = stored ?? {}
  return {
    ...none,
    region: [province_code, city_code, area_code].flatMap(code => Number(code) || []),
    address,
    location,
    is_accurate: Number(is_accurate) === 1 ? 1 : 2,
    region_address: full_address.replace(` ${address}`, ''),
  }
}

export function withPicked(form: AddressForm, { title, address, location, ad_info }: PickedPlace): AddressForm {
  const code = Number(ad_info.adcode) || 0
  return {
    ...none,
    // The map tells the district alone; the backend finds what lies above it.
    region: code ? [code, code, code] : form.region,
    address: title,
    is_accurate: 1,
    location: `${location.lng},${location.lat}`,
    region_address: address,
    picked_code: code,
  }
}

/** Of the nodes in the region tree. */
const namesOf = (tree: Region[], region: number[]) => nodesOf(tree, region, regionNames).map(({ name }) => name).join(' ')

/** Maps tell the district alone. The region tree knows what lies above it, municipalities and cities without districts, too. */
const regionOf = (tree: Region[], district: number) => pathTo(tree, district, regionNames) as number[]

/** What customers send is completed by nobody later. */
export function withRegion(form: AddressForm, tree: Region[], place: PickedPlace): AddressForm {
  const region = regionOf(tree, Number(place.ad_info.adcode))
  return { ...withPicked(form, place), region, region_address: namesOf(tree, region) }
}

/** The region of an address that was typed by hand, in words. */
export const regionText = ({ is_accurate, region }: AddressForm) => is_accurate === 1 ? '' : namesOf(regions(), region)

/** The region and the street in words, as stored addresses have them. */
export const toFullAddress = ({ region, address }: AddressForm) => [namesOf(regions(), region), address].filter(Boolean).join(' ')

/** The parameters of an address of its own. */
export function toAddress({ region: [province_code, city_code, area_code], address, is_accurate, location }: AddressForm) {
  return { province_code, city_code, area_code, address, is_accurate, location }
}

/** What a customer's form sends as the default address; nothing when there is none. */
export function toDefaultAddress(form: AddressForm) {
  const { is_accurate, location, picked_code } = form
  const address = form.address.trim()
  if (picked_code !== undefined)
    return { area_code: picked_code, address, is_accurate, location }
  // Of a point that was picked earlier the backend keeps the rest.
  if (is_accurate !== 1 && form.region.length)
    return { ...toAddress(form), address }
  return address ? { address } : undefined
}

/** The field of a form that holds an address, and the ways to fill it. */
export function useAddressForm(props: { readonly name?: string, readonly value?: Partial<Address> | null, readonly forCustomers?: boolean }) {
  const form = useFieldValue(props, toForm)
  const change = (changes: Partial<AddressForm>) => { form.value = { ...form.value, ...changes } }
  /** A customer's point stays as a hint where to look, also under an address that was typed over it. */
  const pointLeft = () => props.forCustomers ? form.value.location : ''

  /** A place that another form has left behind is not for this one. */
  let isPicking = false

  function pick() {
    isPicking = true
    remove('checkLocation')
    const own = { url: '/packageSinglePage/ChooseLocation' }
    // Without a key the plug-in has no map to show.
    const plugin = props.forCustomers && mapClient && getMapPluginPage()
    navigateTo(plugin ? { url: plugin, fail: () => uni.navigateTo(own) } : own)
  }

  onShow(async () => {
    const point = isPicking && takePluginPlace()
    const place = isPicking && read<PickedPlace>('checkLocation')
    isPicking = false
    if (point && await parse(point))
      change({ is_accurate: 1, location: pointText(point), region_address: namesOf(regions(), form.value.region) })
    if (!place)
      return
    remove('checkLocation')
    if (props.forCustomers)
      take(place)
    else
      form.value = withPicked(form.value, place)
  })

  const take = loadOnce(async (place: PickedPlace) => withRegion(form.value, await neededRegions(), place), (taken) => { form.value = taken }, '解析中...')

  const parse = loadOnce(async (point: NamedPoint) => {
    await neededRegions()
    return reverseGeocoder(point)
  }, (place) => {
    if (place)
      form.value = { ...none, region: regionOf(regions(), place.code), address: place.recommend }
  }, '解析中...')

  return {
    form,
    pick,
    parse,
    type: (address: string) => change({ address, location: pointLeft() }),
    chooseRegion: (region: number[]) => change({ region }),
    clear: () => { form.value = { ...none, location: pointLeft() } },
  }
}
