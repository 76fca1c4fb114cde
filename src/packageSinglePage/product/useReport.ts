import { onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import type { Ref } from 'vue'
import { getFeedbackTypeConfig } from '@/api/publicConfig'
import { notLoginDetail } from '@/api/publicPortal'
import { getPortalUser, identifyCustomer } from '@/app/portalUser'
import { openPage } from '@/behaviors/pageChannel'
import { loadOnce } from '@/behaviors/sending'
import { Enums } from '@/enums'
import { canIdentifyCustomers, runsInWechat } from '@/host/signIn'
import { showFormError } from '@/state/messages'
import { navigateTo } from '@/state/navigation'
import type { NamedOption } from '@/types/common'
import type { ScannedProductResponse } from '@/types/portal'
import { urlEncode } from '@/utils/text'

/** Parameter to load a product: the ID of its QR code, or its own ID if the customer portal has opened the page. */
export type ProductSource = { qr_id: string } | { single_id: number | string }

/** Provides the button to report a fault. It opens the standard form, or one that the enterprise has designed. */
export function useReport(answer: Readonly<Ref<ScannedProductResponse | undefined>>, source: Readonly<Ref<ProductSource | undefined>>, contact: Readonly<Ref<object | undefined>>) {
  const enterpriseId = () => answer.value?.single.enterprise_id ?? 0

  /** Whether the enterprise has designed its own forms. Undefined until that is loaded. */
  const hasOwnForms = ref<boolean>()
  const types = shallowRef<NamedOption[]>()
  const areFormsLoaded = () => hasOwnForms.value === false || Boolean(hasOwnForms.value && types.value)
  const canReport = computed(() => !hasOwnForms.value || types.value?.length !== 0)

  function loadForms() {
    const enterprise_id = enterpriseId()
    const logFailure = (reason: unknown) => console.log('Failed to load the report form', reason)
    return Promise.all([
      getFeedbackTypeConfig({ enterprise_id, is_single: 1 }).then(({ data }) => { types.value = data }, logFailure),
      notLoginDetail({ enterprise_id }).then(({ data }) => { hasOwnForms.value = data?.enable_new_work_order === Enums.BOOL.YES.v }, logFailure),
    ])
  }

  // Reload when the customer returns from a form, because the enterprise may have changed its forms in the meantime.
  onShow(() => types.value && loadForms())

  function openStandardForm() {
    const { id, customer } = answer.value!.single
    const productSource = source.value!
    const options = 'qr_id' in productSource
      ? { enterpriseId: enterpriseId(), customerId: customer?.id, singleProductId: id, qrId: productSource.qr_id, pageType: 'single' }
      : { enterpriseId: enterpriseId(), singleId: id, pageType: 'portal_product', userId: getPortalUser(enterpriseId())?.userId }
    navigateTo({ url: `/packageSinglePage/FeedbackBySingle?${urlEncode(options)}` })
  }

  const choosesType = ref(false)
  const identify = loadOnce(() => identifyCustomer(enterpriseId()))

  /** Identifies the customer and opens the form. Platforms that can't identify customers open it without an ID. */
  async function openCustomForm(type?: NamedOption) {
    choosesType.value = false
    const user = type && (canIdentifyCustomers() ? await identify() : { userId: undefined })
    if (user)
      openPage(`/packageSinglePage/portal/FeedbackData?${urlEncode({ enterpriseId: enterpriseId(), userId: user.userId, from: 'single', feedbackType: type.id, feedbackName: type.name, singleId: answer.value!.single.id })}`, { portal_data: { feedbackName: type.name, ...contact.value } })
  }

  /** `selectedId` is undefined if the customer has deselected the type. */
  function chooseType(selectedId?: number | string) {
    const type = types.value!.find(({ id }) => id === selectedId)
    return type ? openCustomForm(type) : showFormError('请选择反馈类型')
  }

  /**
   * Ignores further taps until the form opens. Otherwise an empty second form would remain when the first one closes.
   */
  const report = loadOnce(async () => {
    const hadToLoad = !areFormsLoaded()
    if (hadToLoad)
      await loadForms()
    return hadToLoad
  }, (hadToLoad) => {
    // The request has already shown the error.
    if (!areFormsLoaded())
      return
    if (!hasOwnForms.value)
      return openStandardForm()
    // WeChat only identifies the customer directly after a tap. If the forms had to be loaded first, a new tap is
    // needed, so let the customer select the type.
    if (types.value!.length > 1 || (hadToLoad && types.value!.length && runsInWechat()))
      choosesType.value = true
    else
      openCustomForm(types.value![0])
  })

  return { hasOwnForms, types, canReport, loadForms, choosesType, chooseType, report }
}
