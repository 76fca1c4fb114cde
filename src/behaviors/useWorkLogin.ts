import { onLoad, onUnload } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { workChatLoginByWechatCode } from '@/api/workChat'
import { patience, startSignIn } from '@/app/signIn'
import { Enums } from '@/enums'
import { decodeOption } from '@/host/route'
import { wecomCode } from '@/host/signIn'
import { homeRoute, isRoute } from '@/state/routes'
import { signInClosed } from '@/state/signInGuard'
import { write } from '@/utils/storage'
import { within } from '@/utils/timing'
import { urlEncode } from '@/utils/text'
import { useOpener } from './pageChannel'

/** Signs in by the code of a WeCom suite. The suite is kept, so that later sign-ins come back to the same page. */
export function useWorkLogin(member: keyof typeof Enums.WORK_SUITE_ID, passesOptions = false) {
  const suite = Enums.WORK_SUITE_ID[member]
  const opener = useOpener()
  const failed = ref(false)
  let toUrl = ''
  let options: Record<string, unknown> = {}

  /** Built when it is needed: the options of the page to return to come after this page has opened. */
  function target() {
    const url = `/${toUrl}`
    if (!isRoute(url))
      return homeRoute
    const query = urlEncode(options)
    return query ? `${url}?${query}` : url
  }

  async function signIn() {
    const enter = startSignIn()
    const code = await wecomCode(suite.id)
    const { data } = await workChatLoginByWechatCode({ code, suite_value: suite.v })
    enter(data, target())
  }

  async function authorLogin() {
    failed.value = false
    try {
      await within(patience, signIn())
    }
    catch (reason: any) {
      console.log(`登录失败！${reason?.errMsg ?? reason?.message ?? ''}`)
      failed.value = true
    }
  }

  onLoad((query) => {
    toUrl = decodeOption(query?.toUrl)
    if (passesOptions && toUrl) {
      opener.on('toUrlOptions', ({ toUrlOptions: { id, type } = {} as Record<string, unknown> }) => {
        options = Object.fromEntries(Object.entries({ id, type }).filter(([, value]) => value !== undefined))
      })
    }
    write('suiteValue', suite.v)
    write('suiteId', suite.id)
    write('suiteName', suite.name)
    authorLogin()
  })
  onUnload(() => signInClosed())

  return { failed, authorLogin }
}
