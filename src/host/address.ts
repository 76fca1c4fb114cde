// #ifdef H5
import { removeLastPage } from '@dcloudio/uni-h5'
import { wayTo } from './browserBack'

interface ShownPage {
  $page: { id: number, path: string, fullPath: string, meta: { isEntry?: boolean } }
}

/** To the framework such a page is in the place of the one before it: who goes back there would leave it on top of the stack. */
function goBackTo(address: string) {
  const pages = (getCurrentPages() as unknown as ShownPage[]).map(({ $page }) => $page.fullPath === address || ($page.meta.isEntry && address === '/'))
  const place = pages.lastIndexOf(true)
  if (place >= 0)
    pages.slice(place + 1).forEach(removeLastPage)
}

/** The addresses of all pages that were open, by what the framework tells pages apart. */
const shown = new Map<string, string>()

addEventListener('popstate', (event) => {
  // An entry that is new has no state yet. Every page that was opened by its address, as by a link or a code, has the number 1.
  const { current: address = location.hash.slice(1), __id__: id = 1 } = event.state ?? {}
  for (const { $page } of getCurrentPages() as unknown as ShownPage[])
    shown.set(`${$page.id} ${$page.path}`, $page.fullPath)
  // The framework would take it for the page that it has, and go on showing that one's record.
  if ((shown.get(`${id} ${address.split('?')[0]}`) ?? address) !== address) {
    event.stopImmediatePropagation()
    // The router would number a new entry by the length of the history, which is more than a step from the last one.
    if (!event.state)
      history.replaceState({ current: address, position: wayTo(null) + 1 }, '')
    location.reload()
  }
  else if (event.state && !wayTo(event.state)) {
    goBackTo(address)
  }
}, true)
// #endif
export {}
