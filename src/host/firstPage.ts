import { getAudience } from '@/utils/audience'
import { read } from './storage'
import { viewer } from './route'

// #ifdef H5
const route = location.hash.replace(/^#?\/?|\?.*/g, '')
// Without a token, the home page would only redirect to the sign-in page. Starting with the sign-in page avoids
// downloading the home page. Users may bookmark this URL, so it opens the home page once they are signed in.
const signInHash = '#/pages/Login?toUrl='
if (!route && !read('token'))
  history.replaceState(null, '', signInHash)
else if (location.hash === signInHash && read('token'))
  history.replaceState(null, '', '#/')
// Shared pages, such as selectors, only work for the page that has opened them. In a new window there is none, so show
// an error page.
if (getAudience(route) === 'shared' && route !== 'packageSetting/404' && !viewer)
  history.replaceState(null, '', `#/packageSetting/404?msg=${encodeURIComponent('此页面的内容已失效')}`)
// #endif
