import type { Store } from '../records'
import { rightIn } from '../records/rights'
import type { Params } from './files'
import { refuse } from './refusal'
import { timeText } from './time'

/** What an answer knows of its request, and the records it may read and change. */
export class Context {
  constructor(readonly store: Store, readonly path: string, readonly params: Params, readonly print: (line: string) => void = () => {}) {}

  /** Undefined where nobody is signed in; `user` is for answers that need somebody. */
  get session() {
    return this.store.session.find(({ token }) => token === this.params.token)
  }

  get user() {
    const { session } = this
    return this.store.user.find(({ id }) => id === session?.user_id) ?? refuse('请先登录', '001')
  }

  /** The enterprise whose records this request may see: on open paths that of the scanned code. */
  get enterpriseId() {
    return Number(this.params.enterprise_id) || (this.session ? this.user.enterprise_id : 0)
  }

  get enterprise() {
    return this.store.enterprise.find(({ id }) => id === this.enterpriseId) ?? refuse('企业不存在')
  }

  /** What the user's rights say of a function such as "device.manage"; undefined when it is not granted. */
  may = (right: string) => rightIn(this.user.data_fun, right)

  now = () => timeText(new Date())
}
