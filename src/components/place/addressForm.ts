import { onShow } from '@dcloudio/uni-app'
import { mapClient } from '@/app/branding'
import type { NamedPoint } from '@/app/geocoding'
import { formatPosition, reverseGeocoder } from '@/app/geocoding'
import { getRegions, requireRegions } from '@/app/regions'
import { loadOnce } from '@/behaviors/sending'
import { useFieldValue } from '@/behaviors/useFieldValue'
import { Enums } from '@/enums'
import { getMapPluginPage, takePluginPlace } from '@/host/mapPlugin'
import { navigateTo } from '@/state/navigation'
import type { Bool, Region } from '@/types/common'
import type { Address } from '@/types/crm'
import type { PickedPlace } from '@/types/place'
import { read, remove } from '@/host/storage'
import { findNodes, regionFieldNames } from '../picker/cascade'
import { findPath } from '../picker/drillDown'

/** Address in a form. Either the user has entered it, or it is a point from the map. */
export interface AddressForm {
  /** Codes of the province, city and district. */
  region: number[]
  address: string
  /** `YES` if the address is a point from the map. */
  is_accurate: Bool
  /** Longitude and latitude, separated by a comma. */
  location: string
  /** Shown above `address` if it is a point from the map. */
  region_address: string
  /** District code of a point that the user has just picked. 0 if the map doesn't return one. */
  picked_code?: number
}

const { YES, NO } = Enums.BOOL

const emptyForm: AddressForm = { region: [], address: '', is_accurate: NO.v, location: '', region_address: '' }

export function toAddressForm(stored?: Partial<Address> | null): AddressForm {
  const { province_code, city_code, area_code, address = '', full_address = '', location = '', is_accurate } = stored ?? {}
  return {
    ...emptyForm,
    region: [province_code, city_code, area_code].flatMap(code => Number(code) || []),
    address,
    location,
    is_accurate: Number(is_accurate) === YES.v ? YES.v : NO.v,
    region_address: address && full_address.endsWith(` ${address}`) ? full_address.slice(0, -address.length - 1) : full_address,
  }
}

export function setPickedPlace(form: AddressForm, { title, address, location, ad_info }: PickedPlace): AddressForm {
  const code = Number(ad_info.adcode) || 0
  return {
    ...emptyForm,
    // The map only returns the district. The backend adds the city and province.
    region: code ? [code, code, code] : form.region,
    address: title,
    is_accurate: YES.v,
    location: `${location.lng},${location.lat}`,
    region_address: address,
    picked_code: code,
  }
}

/** Returns the names of the province, city and district, separated by spaces. */
const getRegionNames = (tree: Region[], region: number[]) => findNodes(tree, region, regionFieldNames).map(({ name }) => name).join(' ')

/**
 * Returns the codes from the province down to the district, because maps only return the district. Some cities have no
 * districts.
 */
const getRegionPath = (tree: Region[], district: number) => findPath(tree, district, regionFieldNames) as number[]

/** Returns the regions. Waits for the latest ones if the stored ones don't contain the district. */
const requireRegion = async (district: number) => getRegionPath(getRegions(), district).length ? getRegions() : requireRegions()

/**
 * Like `setPickedPlace`, but also adds the city and province, because the backend doesn't add them to addresses that
 * customers enter.
 */
export function setCustomerPlace(form: AddressForm, tree: Region[], place: PickedPlace): AddressForm {
  const region = getRegionPath(tree, Number(place.ad_info.adcode))
  return { ...setPickedPlace(form, place), region, region_address: getRegionNames(tree, region) }
}

/** Returns the names of the selected regions, or "" for a point from the map. */
export const getRegionText = ({ is_accurate, region }: AddressForm) => is_accurate === YES.v ? '' : getRegionNames(getRegions(), region)

/** Returns the region names and the address as one text, like `full_address` in stored addresses. */
export function toFullAddress({ region, region_address, address }: AddressForm) {
  return [getRegionNames(getRegions(), region) || region_address, address].filter(Boolean).join(' ')
}

/** Returns the request parameters for an address. */
export function toAddress({ region: [province_code, city_code, area_code], address, is_accurate, location }: AddressForm) {
  return { province_code, city_code, area_code, address, is_accurate, location }
}

/** Returns the default address for the request that saves a customer, or undefined if the form has none. */
export function toDefaultAddress(form: AddressForm) {
  const { is_accurate, location, picked_code } = form
  const address = form.address.trim()
  if (picked_code !== undefined)
    return { area_code: picked_code, address, is_accurate, location }
  // Skipped for a stored point that the user hasn't replaced, because the backend keeps its region and position.
  if (is_accurate !== YES.v && form.region.length)
    return { ...toAddress(form), address }
  return address ? { address } : undefined
}

/** State of an address field, with functions to change the address. */
export function useAddressForm(
  props: { readonly name?: string, readonly value?: Partial<Address> | null, readonly forCustomers?: boolean },
) {
  const form = useFieldValue(props, toAddressForm)
  const change = (changes: Partial<AddressForm>) => { form.value = { ...form.value, ...changes } }
  /**
   * On customer pages, the position of the picked point is kept when the customer edits or clears the address, because
   * it still helps to find the place.
   */
  const getKeptLocation = () => props.forCustomers ? form.value.location : ''

  /** Whether this form has opened the map. Otherwise the picked place belongs to another form. */
  let isPicking = false

  function openMap() {
    isPicking = true
    remove('checkLocation')
    const pickerPage = { url: '/packageSinglePage/ChooseLocation' }
    // The plug-in requires an API key to show its map.
    const plugin = props.forCustomers && mapClient && getMapPluginPage()
    navigateTo(plugin ? { url: plugin, fail: () => uni.navigateTo(pickerPage) } : pickerPage)
  }

  onShow(async () => {
    const point = isPicking && takePluginPlace()
    const place = isPicking && read<PickedPlace>('checkLocation')
    isPicking = false
    if (point) {
      const hasRegion = await fillInAddress(point) && form.value.region.length
      change({
        location: formatPosition(point),
        // Without a region, the fields stay visible, so that the customer can select it.
        ...hasRegion
          ? { is_accurate: YES.v, region_address: getRegionNames(getRegions(), form.value.region) }
          : { region: [], address: point.name || form.value.address },
      })
    }
    if (!place)
      return
    remove('checkLocation')
    if (props.forCustomers)
      applyPlace(place)
    else
      form.value = setPickedPlace(form.value, place)
  })

  const applyPlace = loadOnce(
    async (place: PickedPlace) => setCustomerPlace(form.value, await requireRegion(Number(place.ad_info.adcode)), place),
    (newForm) => { form.value = newForm },
    '解析中...',
  )

  const fillInAddress = loadOnce(async (point: NamedPoint) => {
    const place = await reverseGeocoder(point)
    if (place)
      await requireRegion(place.code)
    return place
  }, (place) => {
    if (place)
      form.value = { ...emptyForm, region: getRegionPath(getRegions(), place.code), address: place.recommend }
  }, '解析中...')

  return {
    form,
    openMap,
    fillInAddress,
    setAddress: (address: string) => change({ address, location: getKeptLocation() }),
    setRegion: (region: number[]) => change({ region }),
    clear: () => { form.value = { ...emptyForm, location: getKeptLocation() } },
  }
}
