// #ifdef H5
import { removeLastPage } from '@dcloudio/uni-h5'
import { getCurrentPosition, getStepsBehind } from './browserHistory'

interface OpenPage {
  $page: { id: number, path: string, fullPath: string, meta: { isEntry?: boolean } }
}

/**
 * Closes all pages that were opened after the page with this URL. On back navigation, the framework doesn't close pages
 * that were opened by a link, because the router gives them the same position as the previous page.
 */
function closePagesAbove(url: string) {
  const matches = (getCurrentPages() as unknown as OpenPage[])
    .map(({ $page }) => $page.fullPath === url || ($page.meta.isEntry && url === '/'))
  const index = matches.lastIndexOf(true)
  if (index >= 0)
    matches.slice(index + 1).forEach(() => removeLastPage())
}

/** The URLs of all pages that have been open, by the id and path with which the framework identifies a page. */
const urlsByPage = new Map<string, string>()

addEventListener('popstate', (event) => {
  // New history entries have no state yet. All pages that were opened by a URL, for example from a link or a QR code,
  // have the id 1.
  const { current: url = location.hash.slice(1), __id__: id = 1 } = event.state ?? {}
  for (const { $page } of getCurrentPages() as unknown as OpenPage[])
    urlsByPage.set(`${$page.id} ${$page.path}`, $page.fullPath)
  // A page with the same id and path had another URL. The framework would show it again, with the wrong record, so
  // reload.
  if ((urlsByPage.get(`${id} ${url.split('?')[0]}`) ?? url) !== url) {
    event.stopImmediatePropagation()
    // Otherwise the router would derive the position from the length of the history. The result isn't always one more
    // than the position of the previous entry.
    if (!event.state)
      history.replaceState({ current: url, position: getCurrentPosition() + 1 }, '')
    location.reload()
  }
  else if (event.state && !getStepsBehind(event.state)) {
    closePagesAbove(url)
  }
}, true)
// #endif
export {}
