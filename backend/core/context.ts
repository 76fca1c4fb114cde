import type { Store } from '../records'
import { rightIn } from '../records/rights'
import type { Params } from './params'
import { rejectRequest } from './requestError'
import { formatTime } from './time'

/** A request, with the records that its operation may read and change. */
export class Context {
  constructor(readonly store: Store, readonly path: string, readonly params: Params, readonly print: (line: string) => void = () => {}) {}

  /** Undefined if the user isn't signed in. `user` rejects the request in this case. */
  get session() {
    return this.store.session.find(({ token }) => token === this.params.token)
  }

  get user() {
    const { session } = this
    return this.store.user.find(({ id }) => id === session?.user_id) ?? rejectRequest('请先登录', '001')
  }

  /** Enterprise whose records the request accesses. Default: the user's own, or 0 if the user isn't signed in. */
  get enterpriseId() {
    return Number(this.params.enterprise_id) || (this.session ? this.user.enterprise_id : 0)
  }

  get enterprise() {
    return this.store.enterprise.find(({ id }) => id === this.enterpriseId) ?? rejectRequest('企业不存在')
  }

  /** Returns the user's permission, such as "device.manage", or undefined if it isn't granted. */
  getPermission = (permission: string) => rightIn(this.user.data_fun, permission)

  now = () => formatTime(new Date())
}
