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

/** Parameter to load a product: the ID of its QR code, or its own ID if the customer portal has opened the page. */
export type ProductSource = { qr_id: string } | { single_id: number | string }

/** Provides the button to report a fault. It opens the standard form, or one that the enterprise has designed. */
export function useReport(answer: Readonly<Ref<ScannedProductAnswer | undefined>>, source: Readonly<Ref<ProductSource | undefined>>, contact: Readonly<Ref<object | undefined>>) {
  const enterpriseId = () => answer.value?.single.enterprise_id ?? 0

  /** Whether the enterprise has designed its own forms. Undefined until that is loaded. */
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

  // Reload when the customer returns from a form, because the enterprise may have changed its forms in the meantime.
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

  /** Identifies the customer and opens the form. Platforms that can't identify customers open it without an ID. */
  async function openOwnForm(type?: NamedOption) {
    choosesType.value = false
    const user = type && (canIdentifyCustomers() ? await identify() : { userId: undefined })
    if (user)
      openPage(`/packageSinglePage/portal/FeedbackData?${urlEncode({ enterpriseId: enterpriseId(), userId: user.userId, from: 'single', feedbackType: type.id, feedbackName: type.name, singleId: answer.value!.single.id })}`, { portal_data: { feedbackName: type.name, ...contact.value } })
  }

  /** `chosen` is undefined if the customer has deselected the type. */
  function chooseType(chosen?: number | string) {
    const type = types.value!.find(({ id }) => id === chosen)
    return type ? openOwnForm(type) : showFormError('请选择反馈类型')
  }

  /**
   * Ignores further taps until the form opens. Otherwise an empty second form would remain when the first one closes.
   */
  const report = loadOnce(async () => {
    const isEarly = !knowsForms()
    if (isEarly)
      await loadForms()
    return isEarly
  }, (isEarly) => {
    // The request has already shown the error.
    if (!knowsForms())
      return
    if (!hasOwnForms.value)
      return openUsualForm()
    // WeChat only identifies the customer directly after a tap. If the forms had to be loaded first, a new tap is
    // needed, so let the customer select the type.
    if (types.value!.length > 1 || (isEarly && types.value!.length && runsInWechat()))
      choosesType.value = true
    else
      openOwnForm(types.value![0])
  })

  return { hasOwnForms, types, canReport, loadForms, choosesType, chooseType, report }
}
