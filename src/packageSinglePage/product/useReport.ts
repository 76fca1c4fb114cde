import { onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import type { Ref } from 'vue'
import { getFeedbackTypeConfig } from '@/api/publicConfig'
import { notLoginDetail } from '@/api/publicPortal'
import { identifyCustomer, portalUser } from '@/app/customer'
import { openPage } from '@/behaviors/pageChannel'
import { loadOnce } from '@/behaviors/sending'
import { Enums } from '@/enums'
import { canIdentifyCustomers, runsInWechat } from '@/host/signIn'
import { showFormError } from '@/state/messages'
import { navigateTo } from '@/state/navigation'
import type { NamedOption } from '@/types/common'
import type { ScannedProductAnswer } from '@/types/portal'
import { urlEncode } from '@/utils/text'

/** By what a machine was found: its code, or a choice in the portal. */
export type ProductSource = { qr_id: string } | { single_id: number | string }

/** How a customer reports a fault of a machine: on the usual form, or on one that the enterprise has put together by itself. */
export function useReport(answer: Readonly<Ref<ScannedProductAnswer | undefined>>, source: Readonly<Ref<ProductSource | undefined>>, contact: Readonly<Ref<object | undefined>>) {
  const enterpriseId = () => answer.value?.single.enterprise_id ?? 0

  /** Unknown until the enterprise has told: a report then waits for it. */
  const hasOwnForms = ref<boolean>()
  const types = shallowRef<NamedOption[]>()
  const knowsForms = () => hasOwnForms.value === false || Boolean(hasOwnForms.value && types.value)
  const canReport = computed(() => !hasOwnForms.value || types.value?.length !== 0)

  function loadForms() {
    const enterprise_id = enterpriseId()
    const logged = (reason: unknown) => console.log('Failed to load the report form', reason)
    return Promise.all([
      getFeedbackTypeConfig({ enterprise_id, is_single: 1 }).then(({ data }) => { types.value = data }, logged),
      notLoginDetail({ enterprise_id }).then(({ data }) => { hasOwnForms.value = data?.enable_new_work_order === Enums.BOOL.YES.v }, logged),
    ])
  }

  // Whoever comes back from a form may have learned there that the enterprise has others by now.
  onShow(() => types.value && loadForms())

  function openUsualForm() {
    const { id, customer } = answer.value!.single
    const found = source.value!
    const options = 'qr_id' in found
      ? { enterpriseId: enterpriseId(), customerId: customer?.id, singleProductId: id, qrId: found.qr_id, pageType: 'single' }
      : { enterpriseId: enterpriseId(), singleId: id, pageType: 'portal_product', userId: portalUser(enterpriseId())?.userId }
    navigateTo({ url: `/packageSinglePage/FeedbackBySingle?${urlEncode(options)}` })
  }

  const choosesType = ref(false)
  const identify = loadOnce(() => identifyCustomer(enterpriseId()))

  /** The form asks whom to call, so it also serves those of whom no number is known, or nothing at all. */
  async function openOwnForm(type?: NamedOption) {
    choosesType.value = false
    const user = type && (canIdentifyCustomers() ? await identify() : { userId: undefined })
    if (user)
      openPage(`/packageSinglePage/portal/FeedbackData?${urlEncode({ enterpriseId: enterpriseId(), userId: user.userId, from: 'single', feedbackType: type.id, feedbackName: type.name, singleId: answer.value!.single.id })}`, { portal_data: { feedbackName: type.name, ...contact.value } })
  }

  /** A tap on the type that is chosen takes the choice back. */
  function chooseType(chosen?: number | string) {
    const type = types.value!.find(({ id }) => id === chosen)
    return type ? openOwnForm(type) : showFormError('请选择反馈类型')
  }

  /** One form, however often it is tapped: a second one would lie below, empty, when the first has been sent. */
  const report = loadOnce(async () => {
    const isEarly = !knowsForms()
    if (isEarly)
      await loadForms()
    return isEarly
  }, (isEarly) => {
    // Why the enterprise's forms are not here has been said.
    if (!knowsForms())
      return
    if (!hasOwnForms.value)
      return openUsualForm()
    // WeChat tells who somebody is only in the course of a tap: after a wait it takes another one.
    if (types.value!.length > 1 || (isEarly && types.value!.length && runsInWechat()))
      choosesType.value = true
    else
      openOwnForm(types.value![0])
  })

  return { hasOwnForms, types, canReport, loadForms, choosesType, chooseType, report }
}
