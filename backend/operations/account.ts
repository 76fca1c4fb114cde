import { randomInt, randomUUID } from 'node:crypto'
import type { SignInResponse } from '../../src/types/user'
import { rejectRequest } from '../core/requestError'
import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'
import type { Store } from '../records'
import type { StoredUser } from '../records/people'
import { grant, rightsTree } from '../records/rights'
import { getImageUrl } from '../images/index'
import { describeUser } from './people'

/** Only WeChat can resolve its sign-in codes. The local backend uses this account for all of them. */
const openid = 'local-wechat-account'

/** Adds the user's WeChat ID. If it is missing, the app offers to link a WeChat account. */
const describeOwnUser = (store: Store, user: StoredUser) => ({ ...describeUser(store, user), openid: user.openid })

/** With DEMO_TOKEN_PREFIX, a user always gets the same token, so that `serve.ts` can restore the session. */
export const createToken = (id: number) => process.env.DEMO_TOKEN_PREFIX ? `${process.env.DEMO_TOKEN_PREFIX}-${id}` : randomUUID()

function signIn({ store }: Context, user: StoredUser): { data: SignInResponse } {
  if (user.is_enable === 2)
    rejectRequest('该账号已被禁用，请联系管理员')
  const token = createToken(user.id)
  store.session.push({ token, user_id: user.id })
  return { data: { ...describeOwnUser(store, user), enterprise_id: user.enterprise_id, wechat_token: token } }
}

function findByMobile({ store }: Context, mobile: unknown) {
  return store.user.find(user => user.mobile === String(mobile) && user.is_virtual !== 1 && user.del !== 1)
}

/** Creates an SMS code. It is printed, and tests read it from `store.sms`. */
function sendCode(context: Context, mobile: unknown) {
  const code = String(randomInt(100_000, 1_000_000))
  context.store.sms.push({ mobile: String(mobile), code })
  context.print(`SMS code for ${mobile}: ${code}`)
  return {}
}

function checkCode({ store }: Context, mobile: unknown, code: unknown) {
  if (store.sms.findLast(sms => sms.mobile === String(mobile))?.code !== String(code))
    rejectRequest('验证码错误')
  store.sms = store.sms.filter(sms => sms.mobile !== String(mobile))
}

const sendCodeToUser: Operation = (context) => {
  if (!findByMobile(context, context.params.mobile))
    rejectRequest('该手机号尚未注册')
  return sendCode(context, context.params.mobile)
}

/** Creates an enterprise with its first user, who has all permissions. Returns the user. */
function createEnterprise(
  context: Context,
  { name, real_name, mobile, password }: { name: string, real_name: string, mobile: string, password: string },
) {
  const { store } = context
  if (findByMobile(context, mobile))
    rejectRequest('该手机号已注册，请直接登录')
  const enterprise = {
    id: store.enterprise.length + 1,
    name,
    permanent_code: '',
    enable_new_work_order: 1,
    invite_code: randomUUID().slice(0, 6),
    service_user: null,
  }
  store.enterprise.push(enterprise)
  const id = Math.max(...store.user.map(({ id }) => id)) + 1
  const user: StoredUser = {
    id,
    enterprise_id: enterprise.id,
    name: real_name,
    real_name,
    mobile,
    password,
    avatar: getImageUrl(`people/${id}`),
    is_enable: 1,
    is_virtual: 2,
    is_founder: 1,
    work_status_id: 1,
    team_ids: [],
    location: '',
    data_fun: grant(3),
    del: 2,
  }
  store.user.push(user)
  return user
}

export const publicOperations: Operations = {
  '/user/login_by_pwd': (context) => {
    const { mobile, pwd } = context.params
    const user = findByMobile(context, mobile)
    return user && user.password === pwd ? signIn(context, user) : rejectRequest('手机号或密码错误')
  },
  '/user/login_by_wechat_code': (context) => {
    const user = context.store.user.find(user => user.openid === openid)
    return user ? signIn(context, user) : { data: { openid, unionid: `${openid}-union` } }
  },
  '/work_chat/login_by_wechat_code': context => signIn(context, context.store.user[0]),
  '/user/bind_wechat': (context) => {
    const { mobile, sms, openid } = context.params
    checkCode(context, mobile, sms)
    const user = findByMobile(context, mobile) ?? rejectRequest('该手机号尚未注册')
    user.openid = openid
    return signIn(context, user)
  },
  '/user/send_login_sms': sendCodeToUser,
  '/user/send_find_pwd_sms': sendCodeToUser,
  '/user/find_password': (context) => {
    const { mobile, sms_code, new_pass, confirm_pass } = context.params
    if (new_pass !== confirm_pass)
      rejectRequest('密码输入不一致')
    checkCode(context, mobile, sms_code)
    const user = findByMobile(context, mobile) ?? rejectRequest('该手机号尚未注册')
    user.password = new_pass
    return {}
  },
  '/user/register/send_sms_captcha': context => findByMobile(context, context.params.mobile)
    ? rejectRequest('该手机号已注册，请直接登录')
    : sendCode(context, context.params.mobile),
  '/user/register': (context) => {
    const { mobile, sms_code, password, password_confirmation, real_name, enterprise_name } = context.params
    if (password !== password_confirmation)
      rejectRequest('密码输入不一致')
    checkCode(context, mobile, sms_code)
    createEnterprise(context, { name: enterprise_name, real_name, mobile, password })
    return {}
  },
  // The request contains a code for the phone number of a WeChat user. Only WeChat can resolve it, so the number is
  // random here.
  '/enterprise/add_enterprise': context => signIn(context, createEnterprise(context, {
    name: '我的企业',
    real_name: '管理员',
    mobile: `139${randomInt(10_000_000, 100_000_000)}`,
    password: randomUUID(),
  })),
}

export const operations: Operations = {
  '/user/info': ({ store, user }) => ({ data: describeOwnUser(store, user) }),
  '/user/fun_tree': ({ user }) => ({ data: rightsTree(user.data_fun ?? '') }),
  '/user/logout': ({ store, params }) => {
    store.session = store.session.filter(({ token }) => token !== params.token)
    return {}
  },
  '/user/update_openid_unionid': (context) => {
    context.user.openid = context.params.openid
    return signIn(context, context.user)
  },
  '/user/has_subscribe': ({ user }) => ({ data: { has_subscribe: Boolean(user.has_subscribe) } }),
  '/user/modify_password': ({ user, params: { now_pass, new_pass, confirm_pass } }) => {
    if (now_pass !== user.password)
      rejectRequest('原密码错误')
    if (new_pass !== confirm_pass)
      rejectRequest('密码输入不一致')
    user.password = new_pass
    return {}
  },
  '/user/send_modify_old_mobile_sms': context => context.params.mobile === context.user.mobile
    ? sendCode(context, context.user.mobile)
    : rejectRequest('手机号与当前账号不一致'),
  '/user/validate_sms': (context) => {
    checkCode(context, context.user.mobile, context.params.sms)
    return {}
  },
  '/user/send_modify_new_mobile_sms': context => findByMobile(context, context.params.mobile)
    ? rejectRequest('该手机号已被使用')
    : sendCode(context, context.params.mobile),
  '/user/validate_new_mobile_sms': (context) => {
    const { mobile, sms } = context.params
    checkCode(context, mobile, sms)
    context.user.mobile = String(mobile)
    return {}
  },
  '/user/update_work_status': ({ user, params }) => {
    user.work_status_id = Number(params.work_status_id)
    return {}
  },
  '/user/upload_location': ({ store, user, params, now }) => {
    user.location = params.location
    store.position_report.push({
      id: store.position_report.length + 1,
      user_id: user.id,
      time: now(),
      location: params.location,
      address: params.address ?? '',
    })
    return {}
  },
  '/dropdown/work_status': ({ store }) => ({ data: store.work_status }),
  '/wechat/mine': ({ store, user }) => ({ data: { user_info: describeOwnUser(store, user), work_status: store.work_status } }),
}
