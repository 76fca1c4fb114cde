/** Folder of the customer pages. Customers open them with a QR code or a link, without an account. */
export const customerFolder = 'packageSinglePage/'

/** Pages in this folder that are for staff. */
const staffPages = ['DeviceMaterial', 'DeviceOrderSign', 'remoteSign/SignView'].map(page => customerFolder + page)

/**
 * Pages that staff and customers use, such as selectors, the signature page and maps. The routes with "plugin" are
 * WeChat's own map page.
 */
const sharedPages = /^packageSelector\/|^packageAfterSale\/SignPageApp$|^packageSinglePage\/ChooseLocation$|^packageSetting\/(?:ExpressTrace|404)$|^(?:__)?plugin/

/** Returns who a page is for. Only uses the route, because the app sends requests before its first page has opened. */
export function getAudience(route = '') {
  if (sharedPages.test(route))
    return 'shared'
  return route.startsWith(customerFolder) && !staffPages.includes(route) ? 'customer' : 'staff'
}
