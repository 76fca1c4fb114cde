import * as customer from '@/api/customer'
import { delForDetailPage } from '@/behaviors/recordFlows'
import { confirmAndSend, sendOnce } from '@/behaviors/sending'
import type { RecordAction } from '@/components/record/actions'
import { Enums } from '@/enums'
import { IsEditBack } from '@/state/changes'
import { navigateTo, thisPage } from '@/state/navigation'
import { $auth } from '@/state/permissions'
import { term } from '@/state/terms'
import type { CustomerDetail } from '@/types/crm'
import { UserError } from '@/utils/userError'

const { YES, NO } = Enums.BOOL

/** Provides the actions on the detail page of a customer. `refresh` has to reload the customer. */
export function useCustomerActions(record: { data?: CustomerDetail }, refresh: () => unknown) {
  const toggleFollow = sendOnce(async () => {
    const { id, followed } = record.data!
    await customer.follow({ id, direction: followed === YES.v ? -1 : 1 })
    IsEditBack('customer')
    await refresh()
  })

  async function toggleEnabled() {
    const { id, is_enable } = record.data!
    const [action, send] = is_enable === YES.v ? ['禁用', customer.disable] as const : ['启用', customer.enable] as const
    const dialogOptions = { title: '警告', content: `确定要${action}吗？`, confirmText: '确定', successMessage: `${action}成功` }
    const isDone = await confirmAndSend(dialogOptions, async () => {
      const { data } = await send({ id })
      if (!data)
        throw new UserError(`${action}失败`)
    })
    if (!isDone)
      return
    IsEditBack('customer')
    record.data = { ...record.data!, is_enable: is_enable === YES.v ? NO.v : YES.v }
    refresh()
  }

  /** Moves the customer into or out of the public pool and closes the page. */
  async function moveAndClose(content: string, successMessage: string, send: typeof customer.seaPush) {
    const page = thisPage()
    const { id } = record.data!
    if (!await confirmAndSend({ title: '提示', content, successMessage }, () => send({ id })))
      return
    IsEditBack('customer')
    page.leave()
  }

  function remove() {
    const name = term('customer.name')
    const content = `将删除和此${name}相关联的所有数据，包括联系人、${term('single.name')}、服务工单、${name}反馈等。确定要删除 ${record.data!.name} 吗?`
    return delForDetailPage(record.data!, { kind: 'customer', remove: customer.del, confirmation: { title: '提示', content } })
  }

  const moveToPool = () => moveAndClose(`确定将该${term('customer.name')}放入公海吗？`, '操作成功', customer.seaPush)
  const claim = () => moveAndClose(`确定要领用该${term('customer.name')}吗？`, '领用成功', async (params) => {
    const { data } = await customer.detailInfo(params)
    if (data.in_sea === YES.v)
      return customer.seaReceive(params)
    IsEditBack('customer')
    refresh()
    throw new UserError(`该${term('customer.name')}已被领用`)
  })

  const edit = () => navigateTo({ url: `/packageCRM/customer/Edit?id=${record.data!.id}` })

  /**
   * Returns the actions in the panel of the footer. The panel and the follow button next to it only appear if the user
   * can delete the customer, or edit and disable it.
   */
  function getMoreActions({ delAccessible, editAccessible, is_enable }: CustomerDetail): RecordAction[] {
    const canDisable = $auth('customer.enable')
    const actions: RecordAction[] = []
    if (delAccessible)
      actions.push({ title: '删除', icon: 'icon-del', run: remove })
    if (canDisable) {
      actions.push(is_enable === NO.v
        ? { title: '启用', icon: 'icon-check', run: toggleEnabled }
        : { title: '禁用', icon: 'icon-forbid', run: toggleEnabled })
    }
    return delAccessible || (editAccessible && canDisable)
      ? [...actions, { title: '放入公海', icon: 'icon-push-sea', run: moveToPool }]
      : []
  }

  /**
   * Returns the actions in the footer. Set `isPool` if the page was opened from the public pool: while the customer is
   * still in the pool, the user can then only claim it.
   */
  function getActions(model: CustomerDetail, isPool: boolean): { actions: RecordAction[], more: RecordAction[] } {
    if (isPool && model.in_sea === YES.v)
      return { actions: [{ title: '领用', run: claim }], more: [] }
    return { actions: model.editAccessible ? [{ title: '修改', run: edit }] : [], more: getMoreActions(model) }
  }

  return { toggleFollow, getActions }
}
