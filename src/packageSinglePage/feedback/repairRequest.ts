import { onLoad, onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { feedbackCustomerAdd, feedbackField } from '@/api/publicPortal'
import { officialAccountQrCode } from '@/app/branding'
import type { Failure } from '@/behaviors/useAsyncData'
import { useOptions } from '@/behaviors/useOptions'
import { usePageEnterprise } from '@/behaviors/usePageEnterprise'
import { Enums } from '@/enums'
import { hideHomeButton, hideShareMenu } from '@/host/wechatMenu'
import { showFormError, showSuccess } from '@/state/messages'
import type { FieldDefinition } from '@/types/common'
import type { SavedContact } from '@/types/portal'
import type { Values } from '@/utils/extFields'
import { urlEncode } from '@/utils/text'
import { useProducts } from './requestItems'
import { closeAfterSending, readLink } from '../customerPage'
import { toContactParams, toReportParams } from './report'

type SentRequest = Awaited<ReturnType<typeof feedbackCustomerAdd>>['data']

/**
 * Shared logic of the forms to request a repair on site or by mail. Repairs by mail only allow one product. The link
 * must contain the enterprise. `isComplete` checks its other parameters.
 */
export function useRepairRequest(service_type: number, isComplete: (link: ReturnType<typeof readLink>) => boolean = () => true) {
  const link = shallowRef(readLink())
  const enterpriseId = computed(() => link.value.getId('enterpriseId'))
  const userId = computed(() => link.value.getId('userId'))
  usePageEnterprise(() => enterpriseId.value ?? 0)

  const products = useProducts(
    () => ({ enterpriseId: enterpriseId.value, userId: userId.value }),
    service_type === Enums.WORKORDER_TYPE.SEND_REPAIR.v,
  )
  const contact = shallowRef<SavedContact>()
  const fields = useOptions<FieldDefinition[]>(() => feedbackField({ enterprise_id: enterpriseId.value, service_type }))
  const record = shallowRef<Values>()
  const failed = ref<Failure>(false)

  async function load() {
    failed.value = !(enterpriseId.value && isComplete(link.value)) && '二维码参数错误'
    if (failed.value)
      return showFormError(failed.value)
    const singleCode = link.value.getText('singleCode')
    await Promise.all([fields.load(), singleCode && products.addByCode(singleCode)])
    record.value = {}
  }

  onLoad((options) => {
    link.value = readLink(options)
    load()
  })

  onShow(() => {
    hideShareMenu()
    hideHomeButton()
  })

  /**
   * Sends the request, then opens the page with its progress. Customers who don't follow the official WeChat account
   * yet see its QR code instead, if there is one. If the customer has left the form in the meantime, only shows a
   * message.
   */
  function send(values: Values, itemIds: Values, getProgressUrl: (sent: SentRequest) => string) {
    const repairType = link.value.getId('repairType')
    const officialAccountParams = { isCommit: 1, isBanner: 1, enterpriseId: enterpriseId.value, ...(repairType && { repairType }) }
    return closeAfterSending(feedbackCustomerAdd({
      ...toReportParams(values),
      ...toContactParams(contact.value),
      customer_id: products.customerId.value ?? '',
      // Despite the name, the backend expects the ID of the customer who has saved the contact.
      linkman_id: contact.value!.end_user_id,
      ...itemIds,
      enterprise_id: enterpriseId.value,
      end_user_id: userId.value,
      service_type,
    }), isCurrentPage => isCurrentPage || showSuccess('申请已提交'), ({ data }) => uni.redirectTo({
      url: data.end_user?.subscribe === Enums.BOOL.NO.v && officialAccountQrCode.value
        ? `/packageSinglePage/portal/FeedbackAttention?${urlEncode(officialAccountParams)}`
        : getProgressUrl(data),
    }))
  }

  return { link, enterpriseId, userId, products, contact, fields, record, failed, load, send }
}
