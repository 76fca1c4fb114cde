import { onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import type { Ref } from 'vue'
import { getFeedbackTypeConfig } from '@/api/publicConfig'
import { notLoginDetail } from '@/api/publicPortal'
import { getPortalUser, identifyCustomer } from '@/app/portalUser'
import { openPage } from '@/behaviors/pageChannel'
import { loadOnce } from '@/behaviors/sending'
import { Enums } from '@/enums'
import { canIdentifyCustomers } from '@/host/signIn'
import { showFormError } from '@/state/messages'
import { navigateTo } from '@/state/navigation'
import type { NamedOption } from '@/types/common'
import type { ScannedProductResponse } from '@/types/portal'
import { urlEncode } from '@/utils/text'

/** Parameter to load a product: the ID of its QR code, or its own ID if the customer portal has opened the page. */
export type ProductParams = { qr_id: string } | { single_id: number | string }

/** Lets customers report a fault: opens the standard form, or one that the enterprise has designed. */
export function useReport(
  response: Readonly<Ref<ScannedProductResponse | undefined>>,
  productParams: Readonly<Ref<ProductParams | undefined>>,
  formState: Readonly<Ref<object | undefined>>,
) {
  const getEnterpriseId = () => response.value?.single.enterprise_id ?? 0

  /** Whether the enterprise has designed its own forms. Undefined until the setting has loaded. */
  const hasCustomForms = ref<boolean>()
  const formTypes = shallowRef<NamedOption[]>()
  const areFormsLoaded = () => hasCustomForms.value === false || Boolean(hasCustomForms.value && formTypes.value)
  const canReport = computed(() => !hasCustomForms.value || formTypes.value?.length !== 0)

  function loadForms() {
    const enterprise_id = getEnterpriseId()
    const logFailure = (reason: unknown) => console.log('Failed to load the report form', reason)
    return Promise.all([
      getFeedbackTypeConfig({ enterprise_id, is_single: 1 }).then(({ data }) => { formTypes.value = data }, logFailure),
      notLoginDetail({ enterprise_id })
        .then(({ data }) => { hasCustomForms.value = Number(data?.enable_new_work_order) === Enums.BOOL.YES.v }, logFailure),
    ])
  }

  // Reload when the page is shown again, because the enterprise may have changed its forms in the meantime.
  onShow(() => formTypes.value && loadForms())

  function openStandardForm() {
    const { id, customer } = response.value!.single
    const params = productParams.value!
    const options = 'qr_id' in params
      ? { enterpriseId: getEnterpriseId(), customerId: customer?.id, singleProductId: id, qrId: params.qr_id, pageType: 'single' }
      : { enterpriseId: getEnterpriseId(), singleId: id, pageType: 'portal_product', userId: getPortalUser(getEnterpriseId())?.userId }
    navigateTo({ url: `/packageSinglePage/FeedbackBySingle?${urlEncode(options)}` })
  }

  const isTypePickerOpen = ref(false)
  const identify = loadOnce(() => identifyCustomer(getEnterpriseId()))

  /**
   * Identifies the customer, then opens the form. It doesn't open if the customer declines or an error occurs. On
   * platforms that can't identify customers, it opens without their ID.
   */
  async function openCustomForm(type?: NamedOption) {
    isTypePickerOpen.value = false
    const user = type && (canIdentifyCustomers() ? await identify() : { userId: undefined })
    if (!user)
      return
    const query = urlEncode({
      enterpriseId: getEnterpriseId(),
      userId: user.userId,
      from: 'single',
      feedbackType: type.id,
      feedbackName: type.name,
      singleId: response.value!.single.id,
    })
    openPage(`/packageSinglePage/portal/FeedbackData?${query}`, { portal_data: { feedbackName: type.name, ...formState.value } })
  }

  /** `selectedId` is undefined if the customer has deselected the type. */
  function selectType(selectedId?: number | string) {
    const type = formTypes.value!.find(({ id }) => id === selectedId)
    return type ? openCustomForm(type) : showFormError('请选择反馈类型')
  }

  /**
   * Opens the form, or a picker if there are several. `loadOnce` ignores further taps while the forms load. Otherwise,
   * each tap would open another form.
   */
  const openReportForm = loadOnce(async () => {
    if (!areFormsLoaded())
      await loadForms()
  }, () => {
    if (!hasCustomForms.value)
      return openStandardForm()
    // The request has already shown the error.
    if (!formTypes.value)
      return
    if (formTypes.value.length > 1)
      isTypePickerOpen.value = true
    else
      openCustomForm(formTypes.value[0])
  })

  return { hasCustomForms, formTypes, canReport, loadForms, isTypePickerOpen, selectType, openReportForm }
}
