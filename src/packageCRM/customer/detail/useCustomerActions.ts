import * as customer from '@/api/customer'
import { delForDetailPage } from '@/behaviors/recordFlows'
import { confirmAndSend, sendOnce } from '@/behaviors/sending'
import type { RecordAction } from '@/components/record/actions'
import { IsEditBack } from '@/state/changes'
import { navigateTo, thisPage } from '@/state/navigation'
import { $auth } from '@/state/rights'
import { term } from '@/state/terms'
import type { CustomerDetail } from '@/types/crm'
import { Explained } from '@/utils/explained'

/** Provides the actions of the customer page. `refresh` has to reload the customer. */
export function useCustomerActions(record: { data?: CustomerDetail }, refresh: () => unknown) {
  const follow = sendOnce(async () => {
    const { id, followed } = record.data!
    await customer.follow({ id, direction: followed === 1 ? -1 : 1 })
    IsEditBack('customer')
    await refresh()
  })

  async function switchState() {
    const { id, is_enable } = record.data!
    const [action, step] = is_enable === 1 ? ['禁用', customer.disable] as const : ['启用', customer.enable] as const
    const question = { title: '警告', content: `确定要${action}吗？`, confirmText: '确定', done: `${action}成功` }
    const isDone = await confirmAndSend(question, async () => {
      const { data } = await step({ id })
      if (!data)
        throw new Explained(`${action}失败`)
    })
    if (!isDone)
      return
    IsEditBack('customer')
    record.data = { ...record.data!, is_enable: is_enable === 1 ? 2 : 1 }
    refresh()
  }

  /** Moves the customer into or out of the public pool and closes the page. */
  async function move(content: string, done: string, step: typeof customer.seaPush) {
    const page = thisPage()
    const { id } = record.data!
    if (!await confirmAndSend({ title: '提示', content, done }, () => step({ id })))
      return
    IsEditBack('customer')
    page.leave()
  }

  function remove() {
    const name = term('customer.name')
    const content = `将删除和此${name}相关联的所有数据，包括联系人、${term('single.name')}、服务工单、${name}反馈等。确定要删除 ${record.data!.name} 吗?`
    return delForDetailPage(record.data!, { kind: 'customer', remove: customer.del, confirmation: { title: '提示', content } })
  }

  const pushSea = () => move(`确定将该${term('customer.name')}放入公海吗？`, '操作成功', customer.seaPush)
  const receive = () => move(`确定要领用该${term('customer.name')}吗？`, '领用成功', async (params) => {
    const { data } = await customer.detailInfo(params)
    if (data.in_sea === 1)
      return customer.seaReceive(params)
    IsEditBack('customer')
    refresh()
    throw new Explained(`该${term('customer.name')}已被领用`)
  })

  const edit = () => navigateTo({ url: `/packageCRM/customer/Edit?id=${record.data!.id}` })

  /**
   * Returns the actions in the panel. Users who can neither delete nor disable the customer have no panel, and no
   * follow button next to it.
   */
  function moreActions({ delAccessible, editAccessible, is_enable }: CustomerDetail): RecordAction[] {
    const maySwitch = $auth('customer.enable')
    const actions: RecordAction[] = []
    if (delAccessible)
      actions.push({ title: '删除', icon: 'icon-del', run: remove })
    if (maySwitch)
      actions.push(is_enable === 2 ? { title: '启用', icon: 'icon-check', run: switchState } : { title: '禁用', icon: 'icon-forbid', run: switchState })
    return delAccessible || (editAccessible && maySwitch) ? [...actions, { title: '放入公海', icon: 'icon-push-sea', run: pushSea }] : []
  }

  /**
   * Set `isPool` if the page was opened from the public pool. Customers that are still in the pool can only be claimed.
   */
  function actionsOf(model: CustomerDetail, isPool: boolean): { actions: RecordAction[], more: RecordAction[] } {
    if (isPool && model.in_sea === 1)
      return { actions: [{ title: '领用', run: receive }], more: [] }
    return { actions: model.editAccessible ? [{ title: '修改', run: edit }] : [], more: moreActions(model) }
  }

  return { follow, actionsOf }
}
