import { onLoad, onUnload } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { workChatLoginByWechatCode } from '@/api/workChat'
import { signInTimeout, startSignIn } from '@/app/signIn'
import { Enums } from '@/enums'
import { decodeOption } from '@/host/route'
import { getWecomCode } from '@/host/signIn'
import { previousOptions } from '@/state/pageStack'
import { homeRoute, isRoute } from '@/state/routes'
import { globalData } from '@/state/session'
import { resolveSignIn } from '@/state/signInGuard'
import { write } from '@/host/storage'
import { withTimeout } from '@/utils/timing'
import { urlEncode } from '@/utils/text'

/** In ms. */
let lastSignInTime = 0

/**
 * Signs in through a WeCom suite and opens the page in the query's `toUrl`. `toUrl` only contains a route. If
 * `passesOptions` is set, the page also gets the `id` and `type` of the previous page. Stores the suite for later
 * sign-ins.
 */
export function useWorkLogin(suiteKey: keyof typeof Enums.WORK_SUITE_ID, passesOptions = false) {
  const suite = Enums.WORK_SUITE_ID[suiteKey]
  const failed = ref(false)
  let target = homeRoute

  async function signIn() {
    const completeSignIn = startSignIn()
    const code = await getWecomCode(suite.id)
    const { data } = await workChatLoginByWechatCode({ code, suite_value: suite.v })
    lastSignInTime = Date.now()
    completeSignIn(data, target)
  }

  async function authorLogin() {
    failed.value = false
    try {
      await withTimeout(signInTimeout, signIn())
    }
    catch (reason: any) {
      console.log(`Sign-in failed: ${reason?.errMsg ?? reason?.message ?? ''}`)
      failed.value = true
    }
  }

  onLoad((options) => {
    const url = `/${decodeOption(options?.toUrl)}`
    if (isRoute(url)) {
      const passedOptions = Object.entries(passesOptions ? previousOptions() : {}).filter(([name]) => ['id', 'type'].includes(name))
      target = passedOptions.length ? `${url}?${urlEncode(Object.fromEntries(passedOptions))}` : url
    }
    write('suiteValue', suite.v)
    write('suiteId', suite.id)
    write('suiteName', suite.name)
    // If the backend rejects each new token, the app would sign in endlessly. So the user has to tap "重试".
    if (!globalData.token && Date.now() - lastSignInTime < 60_000)
      failed.value = true
    else
      authorLogin()
  })
  onUnload(() => resolveSignIn())

  return { failed, authorLogin }
}
