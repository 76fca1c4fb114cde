// #ifdef H5
/** What the framework numbers every page that was opened by its address: a tapped link, a scanned code, typing. */
const byAddress = 1

interface ShownPage {
  $page?: { id: number, path: string, fullPath: string }
}

// Another address of such a page counts as the same page, which would go on showing the record of the first one.
addEventListener('popstate', (event) => {
  const address = location.hash.slice(1)
  const isOutdated = ({ $page }: ShownPage) => $page?.id === byAddress && $page.path === address.split('?')[0] && $page.fullPath !== address
  // An entry that is new has no state yet.
  if (event.state || !(getCurrentPages() as ShownPage[]).some(isOutdated))
    return
  event.stopImmediatePropagation()
  location.reload()
}, true)
// #endif
export {}
