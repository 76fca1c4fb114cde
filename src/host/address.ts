// #ifdef H5
import { removeLastPage } from '@dcloudio/uni-h5'
import { wayTo } from './backAction'

/** What the framework numbers every page that was opened by its address: a tapped link, a scanned code, typing. */
const byAddress = 1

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

addEventListener('popstate', (event) => {
  const address = location.hash.slice(1)
  // An entry that is new has no state yet.
  if (event.state)
    return wayTo(event.state) ? undefined : goBackTo(address)
  // Another address of such a page counts as the same page, which would go on showing the record of the first one.
  const isOutdated = ({ $page }: ShownPage) => $page.id === byAddress && $page.path === address.split('?')[0] && $page.fullPath !== address
  if ((getCurrentPages() as unknown as ShownPage[]).some(isOutdated)) {
    event.stopImmediatePropagation()
    location.reload()
  }
}, true)
// #endif
export {}
