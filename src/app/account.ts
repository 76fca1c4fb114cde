import { enterpriseDetail, funTree, languagePacks, mine, notReadMsgCount, userInfo } from '@/api/app'
import { sender } from '@/state/sender'
import { globalData, isCurrentToken, setGlobalData } from '@/state/session'
import type { NamedOption, ResponseEnvelope } from '@/types/common'
import type { UserRecord } from '@/types/user'
import { read, write } from '@/host/storage'

/**
 * Keeps a part of the session; whoever has signed in or out meanwhile must not find the answer among their own,
 * and nothing is asked while a customer is looking. Resolves with whether there was a good answer.
 */
async function keep<D>(ask: () => Promise<ResponseEnvelope<D> | undefined>, take: (data: D) => void) {
  if (sender().isCustomer)
    return false
  const { token } = globalData
  const answer = await ask()
  // An empty answer takes nothing away.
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

/** Writes the answer to a question asked now, unless the person has changed something about themselves since. */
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

/** What the person's own page shows: `user` in the session, and the work statuses among which they choose. */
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

/** What a person has changed about themselves, unless they have signed out before that was done. */
export function keepOwn(person: UserRecord | undefined, changes: Partial<UserRecord>) {
  ownChanges++
  const user = read('user')
  if (user && user.id === person?.id)
    write('user', { ...user, ...changes })
}

export const getFunTree = () => keep(funTree, rights => write('role', rights))

/** The enterprise's own words for its business objects. */
export function getLocal() {
  return keep(languagePacks, terms => write('locale', Object.fromEntries(terms.map(({ name, value }) => [name, value]))))
}

/**
 * Start, sign-in and home page want the same records at the same moment: those who come while a question is open
 * share its answer, and its one message when it fails.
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

/** Everything that is kept about who is signed in. */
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
