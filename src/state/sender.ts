import { shallowRef } from 'vue'
import { foretellViewer, keepViewer, viewer } from '@/host/route'
import { audienceOf, customersFolder } from '@/utils/audience'
import { getContext } from './pageStack'
import type { Page } from './pageStack'
import { globalData, identity } from './session'

/** What a page for customers knows of the enterprise whose code led there. */
interface Host {
  id: () => number | string
  /** The enterprise's own words, once it has told them. */
  terms: () => Record<string, string> | null | undefined
}

const hosts = new WeakMap<object, Host>()

export function openToCustomers(page: object, host: Host) {
  hosts.set(page, host)
}

/** The page with which the app starts, as long as it has not opened. */
let firstRoute = ''

export function startAt(route = '') {
  firstRoute = route
}

/** The page for customers that is being looked at; what shows words of the enterprise follows it. */
export const customersPage = shallowRef<Page>()

/** Who had signed in when a page opened. */
let owners = new WeakMap<object, string>()
export const ownerOf = (page: object | undefined) => page && owners.get(page)
/** Whoever signs out leaves nothing to come back to. */
export function forgetOwners() { owners = new WeakMap() }

const isShared = (route?: string) => audienceOf(route) === 'shared'
const whoLooks = () => ({ route: pagesForCustomer()[0]?.route, enterprise_id: sender().enterprise_id })

export const foretellSenders = () => foretellViewer(isShared, whoLooks)

export function followPages() {
  firstRoute = ''
  customersPage.value = pagesForCustomer()[0]
  const page = getContext()
  keepViewer(whoLooks(), isShared(page?.route))
  const person = identity()
  if (page && person && !owners.has(page))
    owners.set(page, person)
}

/** The pages for customers on top of the stack, the uppermost first; none while staff are looking. */
function pagesForCustomer() {
  const open = getCurrentPages() as Page[]
  const found: Page[] = []
  for (const page of open.length ? [...open].reverse() : [{ route: firstRoute }]) {
    const audience = audienceOf(page.route)
    if (audience === 'staff')
      return found
    if (audience === 'customer')
      found.push(page)
  }
  // A shared page that stands alone, as after a reload, belongs to whoever had opened it; to a customer where nobody knows and nobody is signed in.
  const owner = viewer ?? { route: globalData.token ? '' : customersFolder, enterprise_id: 0 }
  return !found.length && audienceOf(owner.route) === 'customer' ? [owner] : found
}

/**
 * For whom the page on top asks. A page for customers, and the selectors opened from it, never speak for the staff member
 * who may be signed in on the same phone.
 */
export function sender() {
  const pages = pagesForCustomer()
  if (!pages.length)
    return { isCustomer: false, token: globalData.token, enterprise_id: globalData.enterprise_id, terms: undefined }
  const known = pages.flatMap(page => hosts.get(page) ?? [])
  const enterprise_id = known[0]?.id() ?? (pages[0] === viewer ? viewer.enterprise_id : 0)
  const terms = known.filter(({ id }) => String(id()) === String(enterprise_id)).map(({ terms }) => terms()).find(Boolean)
  return { isCustomer: true, token: '', enterprise_id, terms }
}
