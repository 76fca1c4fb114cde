import { onLoad } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { workChatLoginByWechatCode } from '@/api/workChat'
import { writeSession } from '@/app/signIn'
import { Enums } from '@/enums'
import { decodeOption } from '@/host/route'
import { wecomCode } from '@/host/signIn'
import { homeRoute, isRoute } from '@/state/navigation'
import type { SignInAnswer } from '@/types/user'
import { urlEncode } from '@/utils/util'
import { write } from '@/utils/storage'
import { useOpener } from './selectorChannel'

type Member = keyof typeof Enums.WORK_SUITE_ID

/** Signs in by the code of a WeCom suite. The suite is kept, so that later sign-ins come back to the same page. */
export function useWorkLogin(member: Member, passesOptions = false) {
  const suite = Enums.WORK_SUITE_ID[member]
  const opener = useOpener()
  const failed = ref(false)
  let toUrl = ''
  let options: Record<string, unknown> = {}

  function target() {
    const url = `/${toUrl}`
    if (!isRoute(url))
      return homeRoute
    const query = urlEncode(options)
    return query ? `${url}?${query}` : url
  }

  async function authorLogin() {
    failed.value = false
    try {
      const code = await wecomCode(suite.id)
      const { data } = await workChatLoginByWechatCode({ code, suite_value: suite.v })
      const answer = data as SignInAnswer
      if (!answer?.wechat_token)
        throw new Error('没有登录凭证')
      writeSession(answer)
      uni.reLaunch({ url: target() })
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

  return { failed, authorLogin }
}
