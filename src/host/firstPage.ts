import { audienceOf } from '@/utils/audience'
import { read } from './storage'
import { viewer } from './route'

// #ifdef H5
const route = location.hash.replace(/^#?\/?|\?.*/g, '')
// Nobody is signed in: the home page would only send on to the sign-in page. Starting there spares its download.
if (!route && !read('token'))
  history.replaceState(null, '', '#/pages/Login')
// It serves whoever has opened it, and nobody can tell who that was.
if (audienceOf(route) === 'shared' && route !== 'packageSetting/404' && !viewer)
  history.replaceState(null, '', `#/packageSetting/404?msg=${encodeURIComponent('此页面的内容已失效')}`)
// #endif
