import { mobileCardConfig } from '@/api/commonConfig'
import type { CellLine } from '@/components/record/cells'
import { Enums } from '@/enums'
import { label, term } from '@/state/terms'
import type { CardColumn, CardLine } from '@/types/card'
import type { FieldValue } from '@/types/common'
import type { Complaint, ContactInfo, ScannedProduct, ScannedProductResponse, ServiceRequest } from '@/types/portal'
import { parseNestedJson } from '@/utils/json'
import { cutText } from '@/utils/text'

/** Field that the enterprise shows on the page of a scanned product or of scanned goods. */
export type VisibleField = Pick<CardColumn, 'dataIndex' | 'selected'> & { isExtField?: boolean }

/**
 * Loads the fields that the enterprise shows to customers, in the order that the enterprise has set. Resolves with []
 * if there are none or the request fails.
 */
export async function loadVisibleFields(module_name: string, enterprise_id: number | string) {
  const response = await mobileCardConfig({ module_name, enterprise_id })
    .catch(reason => console.log('Failed to load the display settings', reason))
  const fields = parseNestedJson<VisibleField[]>(response?.data?.[0]?.json_data)
  return Array.isArray(fields) ? fields.filter(({ selected }) => selected) : []
}

/**
 * Line of the product's card. `guarantee` is only set for the warranty date. `extension` is only set for extension
 * fields: it also contains their label, so `label` is empty.
 */
interface ProductLine extends CellLine {
  key: string
  guarantee?: ScannedProduct['in_guarantee']
  extension?: FieldValue
}

const standardFields: Record<string, (product: ScannedProduct) => [label: string, value?: string]> = {
  customer: ({ customer }) => [term('customer.name'), customer?.name],
  code: ({ code }) => [label('single.name&&编号'), code],
  category_path_names: ({ category_path_names }) => [label('single.name&&类别'), category_path_names],
  qr_code: ({ qr_code }) => ['二维码编号', qr_code?.code],
  traceability_code: ({ traceability_code }) => ['溯源码', traceability_code?.code],
  guarantee_date: ({ guarantee_date }) => ['质保日期', guarantee_date],
  create_user: ({ create_user }) => ['创建人', create_user?.real_name],
}

export function getProductLines(product: ScannedProduct, visibleFields: VisibleField[]): ProductLine[] {
  return visibleFields.flatMap(({ dataIndex, isExtField }): ProductLine[] => {
    if (standardFields[dataIndex]) {
      const [label, value] = standardFields[dataIndex](product)
      return [{ key: dataIndex, label, value, guarantee: dataIndex === 'guarantee_date' ? product.in_guarantee : undefined }]
    }
    const extension = isExtField && product.fieldValueList?.find(({ field_name }) => field_name === dataIndex)
    return extension ? [{ key: dataIndex, label: '', extension }] : []
  })
}

export const isDefault = ({ is_default }: { is_default?: number }) => is_default === Enums.BOOL.YES.v

/** Returns the default contact and address. If several are marked as default, the last one is used. */
function getDefaultContact({ linkman_list, address_list }: Pick<ScannedProductResponse, 'linkman_list' | 'address_list'>): ContactInfo {
  const linkman = linkman_list?.filter(isDefault).pop()
  const address = address_list?.filter(isDefault).pop()
  return {
    linkman_name: linkman?.name,
    linkman_mobile: linkman?.mobile,
    ...(address && {
      province_code: address.province_code,
      city_code: address.city_code,
      area_code: address.area_code,
      address: address.address,
      full_address: address.full_address,
      is_accurate: address.is_accurate,
      location: address.location,
    }),
  }
}

/** Returns the initial state for the forms that are opened from a product's page. */
export function getFormState(response: ScannedProductResponse) {
  return { singleData: response.single, linkman_info: getDefaultContact(response), linkman_list: response.linkman_list ?? [] }
}

const createLine = (label: string, value?: string): CardLine => ({ label, value: value || Enums.EMPTY_TEXT, type: 'txt' })

/**
 * Returns the lines of a request's card. If the enterprise has designed its own forms, these are only the source and
 * the date.
 */
export function getRequestLines(
  { fault_list = [], content, finish_content, source_name, created_at }: ServiceRequest,
  hasCustomForms: boolean,
): CardLine[] {
  if (hasCustomForms)
    return [createLine('来源', source_name), createLine('创建时间', created_at)]
  const faults = fault_list.map(fault =>
    [fault.fault1_category, fault.fault2_category, fault.fault3_category].flatMap(category => category?.name ?? []).join('/'))
  return [
    createLine(term('workOrder.faultType'), faults.join('\n')),
    createLine(term('workOrder.content'), content),
    createLine('处理结果', finish_content),
  ]
}

export function getComplaintLines(
  { single, customer, linkman_name, linkman_mobile, content, attachments, problem_analysis }: Complaint,
): CardLine[] {
  return [
    createLine(label('single.name&&编号'), single?.code),
    createLine(term('customer.name'), customer?.name),
    createLine('联系人', linkman_name),
    createLine('联系电话', linkman_mobile),
    createLine('投诉内容', content),
    { label: '现场照片', value: attachments ?? [], type: 'attachments' },
    createLine('问题处理', problem_analysis),
  ]
}

/**
 * Returns the status tag of a request. Paused work orders (`data_type` 1) show "暂停" instead of their status. Work
 * orders without `is_pause` have no tag.
 */
export function getRequestTag({ data_type, is_pause, status_name, status_tag_class }: ServiceRequest) {
  if (data_type !== 1 || is_pause === Enums.BOOL.NO.v)
    return { content: status_name, colorValue: status_tag_class }
  return is_pause === Enums.BOOL.YES.v ? { content: '暂停', colorValue: Enums.TAG_COLOR.RED.v } : undefined
}

const maxLength = 50

export const truncate = (text = '') => text.length > maxLength ? `${cutText(text, maxLength)}......` : text
