import { shallowRef } from 'vue'
import { setViewer, storeViewerEarly, viewer } from '@/host/route'
import { customerFolder, getAudience } from '@/utils/audience'
import { getContext } from './pageStack'
import type { Page } from './pageStack'
import { getIdentity, globalData } from './session'

/** Enterprise of a customer page. */
interface PageEnterprise {
  id: () => number | string
  /** The enterprise's own terms, once loaded. */
  terms: () => Record<string, string> | null | undefined
}

const pageEnterprises = new WeakMap<object, PageEnterprise>()

export function setPageEnterprise(page: object, enterprise: PageEnterprise) {
  pageEnterprises.set(page, enterprise)
}

/** Route that the app starts with, until its page has opened. */
let firstRoute = ''

export function setFirstRoute(route = '') {
  firstRoute = route
}

/** The current customer page, as a ref for components that show the enterprise's terms. */
export const shownCustomerPage = shallowRef<Page>()

/** For each page, the user who was signed in when it was opened. */
let pageOwners = new WeakMap<object, string>()
export const getPageOwner = (page: object | undefined) => page && pageOwners.get(page)
/** Called on sign-out, so that the next sign-in doesn't return to an old page. */
export function clearPageOwners() { pageOwners = new WeakMap() }

const isShared = (route?: string) => getAudience(route) === 'shared'
const getCurrentViewer = () => ({ route: getCustomerPages()[0]?.route, enterprise_id: getSender().enterprise_id })

export const storeViewerOnNavigation = () => storeViewerEarly(isShared, getCurrentViewer)

/** Called when a page is shown. Updates `viewer`, `shownCustomerPage` and the owner of the page. */
export function updateViewer() {
  firstRoute = ''
  shownCustomerPage.value = getCustomerPages()[0]
  const page = getContext()
  setViewer(getCurrentViewer(), isShared(page?.route))
  const identity = getIdentity()
  if (page && identity && !pageOwners.has(page))
    pageOwners.set(page, identity)
}

/** Returns the customer pages that are open above the last staff page, latest first. Skips shared pages. */
function getCustomerPages() {
  const openPages = getCurrentPages() as Page[]
  const found: Page[] = []
  // While a page replaces the only one, no page is open, and requests still belong to the viewer of the replaced page.
  for (const page of openPages.length ? [...openPages].reverse() : [firstRoute || !viewer ? { route: firstRoute } : viewer]) {
    const audience = getAudience(page.route)
    if (audience === 'staff')
      return found
    if (audience === 'customer')
      found.push(page)
  }
  // A shared page can be the only one, for example after a reload. It then belongs to the stored viewer. If none is
  // stored, the page is for a customer unless a user is signed in.
  const pageViewer = viewer ?? { route: globalData.token ? '' : customerFolder, enterprise_id: 0 }
  return !found.length && getAudience(pageViewer.route) === 'customer' ? [pageViewer] : found
}

/**
 * Returns the account or enterprise for which the current page sends requests. Customer pages, and selectors opened
 * from them, never use the token of a staff member who is signed in on the same phone.
 */
export function getSender() {
  const pages = getCustomerPages()
  if (!pages.length)
    return { isCustomer: false, token: globalData.token, enterprise_id: globalData.enterprise_id, terms: undefined }
  const enterprises = pages.flatMap(page => pageEnterprises.get(page) ?? [])
  const enterprise_id = enterprises[0]?.id() ?? (pages[0] === viewer ? viewer.enterprise_id : 0)
  const terms = enterprises.filter(({ id }) => String(id()) === String(enterprise_id)).map(({ terms }) => terms()).find(Boolean)
  return { isCustomer: true, token: '', enterprise_id, terms }
}
