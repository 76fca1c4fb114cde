import { loadEnterprise, loadPermissionTree, loadTerms, loadUnreadMessageCount, loadUser, loadUserWithWorkStatuses } from '@/api/app'
import { getSender } from '@/state/sender'
import { globalData, isCurrentToken, setGlobalData } from '@/state/session'
import type { NamedOption, ResponseEnvelope } from '@/types/common'
import type { UserRecord } from '@/types/user'
import { read, write } from '@/host/storage'
import { shareRequest } from '@/utils/timing'

/**
 * Loads a part of the session data and passes it to `store`, unless the session has changed in the meantime. Loads
 * nothing on customer pages. Resolves with true if `store` was called.
 */
async function loadForUser<D>(fetch: () => Promise<ResponseEnvelope<D> | undefined>, store: (data: D) => void) {
  if (getSender().isCustomer)
    return false
  const { token } = globalData
  const response = await fetch()
  // Keeps the stored data if the response is empty.
  if (!response?.data || !isCurrentToken(token))
    return false
  store(response.data)
  return true
}

export function getEnterprise() {
  return loadForUser(() => loadEnterprise({ id: globalData.enterprise_id }), (enterprise) => {
    write('enterprise', enterprise)
    write('permanent_code', enterprise.permanent_code)
  })
}

let ownChangeCount = 0

/**
 * Call it before a request. Returns a function that stores the user from the response, unless they have changed their
 * own data in the meantime.
 */
function createUserWriter() {
  const countBefore = ownChangeCount
  return (user: UserRecord) => countBefore === ownChangeCount && write('user', user)
}

export function getUserInfo() {
  const writeUser = createUserWriter()
  return loadForUser(loadUser, (user) => {
    writeUser(user)
    write('permanent_code', user.enterprise?.permanent_code)
  })
}

/** Loads the data of the "My" page: stores the user and resolves with the work statuses that they can choose from. */
export async function loadMyPage() {
  const writeUser = createUserWriter()
  let statuses: NamedOption[] | undefined
  await loadForUser(loadUserWithWorkStatuses, ({ user_info, work_status }) => {
    if (user_info)
      writeUser(user_info)
    statuses = work_status ?? []
  })
  return statuses
}

/**
 * Stores a change that the signed-in user has made to their own data. `userBefore` is the user before the request: if
 * another user is signed in now, nothing is stored.
 */
export function updateOwnUser(userBefore: UserRecord | undefined, changes: Partial<UserRecord>) {
  ownChangeCount++
  const user = read('user')
  if (user && user.id === userBefore?.id)
    write('user', { ...user, ...changes })
}

export const getFunTree = () => loadForUser(loadPermissionTree, permissions => write('role', permissions))

/** Loads the enterprise's own terms. */
export function getLocal() {
  return loadForUser(loadTerms, terms => write('locale', Object.fromEntries(terms.map(({ name, value }) => [name, value]))))
}

// Like the functions above, but the app start, the sign-in and the home page share their requests. If one fails, the user
// only sees one error.
const getToken = () => globalData.token
export const refreshEnterprise = shareRequest(getEnterprise, getToken)
export const refreshUser = shareRequest(getUserInfo, getToken)
export const refreshPermissions = shareRequest(getFunTree, getToken)
export const refreshTerms = shareRequest(getLocal, getToken)

/** Reloads all stored data about the signed-in user. */
export function refreshSession() {
  refreshEnterprise()
  refreshUser()
  refreshPermissions()
  refreshTerms()
}

let latestCountRequest = 0

export async function getNotReadMsgCount() {
  const request = ++latestCountRequest
  const { token } = globalData
  const response = await loadUnreadMessageCount({ user_id: read('user')?.id })
  // Ignore the response if a later request was sent.
  if (response && request === latestCountRequest && isCurrentToken(token)) {
    // The count can be inside `data` or next to it.
    const { not_read_msg_count = 0 } = { ...response, ...response.data }
    setGlobalData({ not_read_msg_count })
  }
}
