import { getAudience } from '@/utils/audience'
import { read } from './storage'
import { viewer } from './route'

// #ifdef H5
const route = location.hash.replace(/^#?\/?|\?.*/g, '')
// Without a token, the home page would only redirect to the sign-in page. Starting there saves the download.
if (!route && !read('token'))
  history.replaceState(null, '', '#/pages/Login')
// Shared pages depend on the page that has opened them, which is unknown here.
if (getAudience(route) === 'shared' && route !== 'packageSetting/404' && !viewer)
  history.replaceState(null, '', `#/packageSetting/404?msg=${encodeURIComponent('此页面的内容已失效')}`)
// #endif
