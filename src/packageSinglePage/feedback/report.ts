import { getByModule } from '@/api/commonConfig'
import type { AddressForm } from '@/components/place/addressForm'
import { toAddress } from '@/components/place/addressForm'
import { Enums } from '@/enums'
import { dialog } from '@/state/dialog'
import { term } from '@/state/terms'
import type { ContactInfo, ScannedProduct } from '@/types/portal'
import type { Values } from '@/utils/extFields'
import { urlEncode } from '@/utils/text'
import type { FormRule, Problem } from '@/utils/validate'

/** Shared by the forms with which customers report a fault or request a repair. */

export type ReportedProduct = Pick<ScannedProduct, 'id' | 'code' | 'goods' | 'in_guarantee' | 'avatars'>

/** Maximum length of a fault's description. */
export const maxContentLength = 5000

export function getContentRule(): FormRule {
  const label = term('workOrder.content')
  return {
    name: 'content',
    label,
    must_fill: 1,
    rules: { maxlength: maxContentLength },
    messages: { maxlength: `${label}最多可以输入 ${maxContentLength} 个字符` },
  }
}

export const contactRules: FormRule[] = [
  { name: 'linkman_name', label: '联系人姓名', must_fill: 1, rules: { maxlength: 20 }, messages: { maxlength: '联系人最多可以输入 20 个字符' } },
  { name: 'linkman_mobile', label: '联系人电话', must_fill: 1 },
]

export const getReportRules = () => [getContentRule(), ...contactRules]

/** Loads whether the enterprise requires an address. */
export async function loadAddressRequired() {
  const { data } = await getByModule({ module: 'feedback' })
  return Boolean(data?.feedback?.address_is_required)
}

export function checkAddress({ region, address }: AddressForm, isRequired: boolean): Problem | undefined {
  const msg = address.length > 70
    ? '地址最多可以输入 70 个字符'
    : isRequired && !region.length
      ? '请选择地区'
      : isRequired && !address.trim() && '请填写地址'
  return msg ? { name: 'place', msg } : undefined
}

/** Converts the values of a form to request parameters. */
export function toReportParams({ place, ...values }: Values): Values {
  const { attachmentList } = values
  return {
    ...values,
    ...(place && toAddress(place)),
    ...(attachmentList?.length && { attachment_list: attachmentList }),
  }
}

/** Converts a stored contact to request parameters. Omits empty region codes, because some regions have no district. */
export function toContactParams(
  { linkman_name, linkman_mobile, province_code, city_code, area_code, address, is_accurate, location }: ContactInfo = {},
): Values {
  return {
    linkman_name,
    linkman_mobile,
    province_code: province_code || undefined,
    city_code: city_code || undefined,
    area_code: area_code || undefined,
    address,
    is_accurate,
    location,
  }
}

/** Returns the URL of the page with the progress of a request. */
export function getProgressUrl(request: { enterprise_id?: number, userId?: number, id: number, isScan?: boolean }) {
  return `/packageSinglePage/FeedbackOrderProgress?${urlEncode({ data_type: Enums.DATA_TYPE.FEEDBACK.v, ...request })}`
}

/** Shows the success message. Also resolves if the customer dismisses it, so that the form always closes. */
export function showReportSent() {
  return dialog.alert({ title: '提交成功', content: '您的报修申请已经提交给客服人员，稍后会跟您联系，请保持电话畅通' }).catch(() => {})
}
