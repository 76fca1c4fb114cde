import { enterpriseDetail, funTree, languagePacks, mine, notReadMsgCount, userInfo } from '@/api/app'
import { sender } from '@/state/sender'
import { globalData, isCurrentToken, setGlobalData } from '@/state/session'
import type { NamedOption, ResponseEnvelope } from '@/types/common'
import type { UserRecord } from '@/types/user'
import { read, write } from '@/host/storage'

/**
 * Loads a part of the session data and passes it to `take`, unless the user has signed out or another one has signed in
 * in the meantime. Loads nothing on customer pages. Resolves with whether new data was stored.
 */
async function keep<D>(ask: () => Promise<ResponseEnvelope<D> | undefined>, take: (data: D) => void) {
  if (sender().isCustomer)
    return false
  const { token } = globalData
  const answer = await ask()
  // Keeps the stored data if the response is empty.
  if (!answer?.data || !isCurrentToken(token))
    return false
  take(answer.data)
  return true
}

export function getEnterprise() {
  return keep(() => enterpriseDetail({ id: globalData.enterprise_id }), (enterprise) => {
    write('enterprise', enterprise)
    write('permanent_code', enterprise.permanent_code)
  })
}

let ownChanges = 0

/**
 * Call it before a request. Returns a function that stores the user from the response, unless they have changed their
 * own data in the meantime.
 */
function userWriter() {
  const known = ownChanges
  return (user: UserRecord) => known === ownChanges && write('user', user)
}

export function getUserInfo() {
  const writeUser = userWriter()
  return keep(userInfo, (user) => {
    writeUser(user)
    write('permanent_code', user.enterprise?.permanent_code)
  })
}

/** Loads the data of the "My" page: stores the user and resolves with the work statuses that they can choose from. */
export async function getMine() {
  const writeUser = userWriter()
  let statuses: NamedOption[] | undefined
  await keep(mine, ({ user_info, work_status }) => {
    if (user_info)
      writeUser(user_info)
    statuses = work_status ?? []
  })
  return statuses
}

/** Stores a change that users have made to their own data, unless they have signed out in the meantime. */
export function keepOwn(person: UserRecord | undefined, changes: Partial<UserRecord>) {
  ownChanges++
  const user = read('user')
  if (user && user.id === person?.id)
    write('user', { ...user, ...changes })
}

export const getFunTree = () => keep(funTree, rights => write('role', rights))

/** Loads the enterprise's own terms. */
export function getLocal() {
  return keep(languagePacks, terms => write('locale', Object.fromEntries(terms.map(({ name, value }) => [name, value]))))
}

/**
 * Lets callers share a pending request, because the app start, the sign-in and the home page load the same data at the
 * same time. If it fails, the user only sees one error.
 */
function shared(question: () => Promise<boolean>) {
  let open: { token: string | null, answer: Promise<boolean> } | undefined
  return () => {
    if (open && open.token === globalData.token)
      return open.answer
    const asked = { token: globalData.token, answer: question() }
    open = asked
    const end = () => {
      if (open === asked)
        open = undefined
    }
    asked.answer.then(end, end)
    return asked.answer
  }
}

export const refreshEnterprise = shared(getEnterprise)
export const refreshUser = shared(getUserInfo)
export const refreshRights = shared(getFunTree)
export const refreshTerms = shared(getLocal)

/** Reloads all stored data about the signed-in user. */
export function refreshSession() {
  refreshEnterprise()
  refreshUser()
  refreshRights()
  refreshTerms()
}

let countAsked = {}

export async function getNotReadMsgCount() {
  const question = countAsked = {}
  const { token } = globalData
  const answer = await notReadMsgCount({ user_id: read('user')?.id })
  if (answer && question === countAsked && isCurrentToken(token))
    setGlobalData({ not_read_msg_count: answer.data?.not_read_msg_count ?? 0 })
}
