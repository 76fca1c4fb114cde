/** Customers open the pages of this folder, by a code or a link and without an account. */
export const customersFolder = 'packageSinglePage/'

/** What lies there for staff all the same. */
const staffPages = ['DeviceMaterial', 'DeviceOrderSign', 'remoteSign/SignView'].map(page => customersFolder + page)

/** Selectors, the signing pad, the maps (WeChat's own is a plug-in's page) and the like serve whoever has opened them. */
const sharedPages = /^packageSelector\/|^packageAfterSale\/SignPageApp$|^packageSinglePage\/ChooseLocation$|^packageSetting\/(?:ExpressTrace|404)$|^(?:__)?plugin/

/** For whom a page is. Its route tells, since the app asks for things before its first page has opened. */
export function audienceOf(route = '') {
  if (sharedPages.test(route))
    return 'shared'
  return route.startsWith(customersFolder) && !staffPages.includes(route) ? 'customer' : 'staff'
}
