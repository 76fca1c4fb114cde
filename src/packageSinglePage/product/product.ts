import { mobileCardConfig } from '@/api/commonConfig'
import type { CellLine } from '@/components/record/cells'
import { Enums } from '@/enums'
import { label, term } from '@/state/terms'
import type { CardColumn, CardLine } from '@/types/card'
import type { FieldValue } from '@/types/common'
import type { Complaint, ContactInfo, ScannedProduct, ScannedProductAnswer, ServiceRequest } from '@/types/portal'
import { parseTwice } from '@/utils/json'

/** Field that the enterprise shows on the page of a scanned product or of scanned goods. */
export type ShownColumn = Pick<CardColumn, 'dataIndex' | 'selected'> & { isExtField?: boolean }

/** Loads the fields that the enterprise shows to customers, in its order. Resolves with [] if there are none. */
export async function loadShownColumns(module_name: string, enterprise_id: number | string) {
  const answer = await mobileCardConfig({ module_name, enterprise_id }).catch(reason => console.log('Failed to load the display settings', reason))
  const columns = parseTwice<ShownColumn[]>(answer?.data?.[0]?.json_data)
  return Array.isArray(columns) ? columns.filter(({ selected }) => selected) : []
}

/** Line of the product's card. `guarantee` is only set for the warranty date, and `extension` for extension fields. */
interface ShownLine extends CellLine {
  key: string
  guarantee?: ScannedProduct['in_guarantee']
  extension?: FieldValue
}

const texts: Record<string, (product: ScannedProduct) => [label: string, value?: string]> = {
  customer: ({ customer }) => [term('customer.name'), customer?.name],
  code: ({ code }) => [label('single.name&&编号'), code],
  category_path_names: ({ category_path_names }) => [label('single.name&&类别'), category_path_names],
  qr_code: ({ qr_code }) => ['二维码编号', qr_code?.code],
  traceability_code: ({ traceability_code }) => ['溯源码', traceability_code?.code],
  guarantee_date: ({ guarantee_date }) => ['质保日期', guarantee_date],
  create_user: ({ create_user }) => ['创建人', create_user?.real_name],
}

export function productLines(product: ScannedProduct, columns: ShownColumn[]): ShownLine[] {
  return columns.flatMap(({ dataIndex, isExtField }): ShownLine[] => {
    if (texts[dataIndex]) {
      const [label, value] = texts[dataIndex](product)
      return [{ key: dataIndex, label, value, guarantee: dataIndex === 'guarantee_date' ? product.in_guarantee : undefined }]
    }
    const extension = isExtField && product.fieldValueList?.find(({ field_name }) => field_name === dataIndex)
    return extension ? [{ key: dataIndex, label: '', extension }] : []
  })
}

const isDefault = ({ is_default }: { is_default?: number }) => is_default === Enums.BOOL.YES.v

/** Returns the default contact and address. If several are marked as default, the last one is used. */
function defaultContact({ linkman_list, address_list }: Pick<ScannedProductAnswer, 'linkman_list' | 'address_list'>): ContactInfo {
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
export const formStart = (answer: ScannedProductAnswer) => ({ singleData: answer.single, linkman_info: defaultContact(answer), linkman_list: answer.linkman_list ?? [] })

const text = (label: string, value?: string): CardLine => ({ label, value: value || Enums.EMPTY_TEXT, type: 'txt' })

/**
 * Returns the lines of a request's card. With forms that the enterprise has designed, only source and date are known.
 */
export function requestLines({ fault_list = [], content, finish_content, source_name, created_at }: ServiceRequest, hasOwnForms: boolean): CardLine[] {
  if (hasOwnForms)
    return [text('来源', source_name), text('创建时间', created_at)]
  const faults = fault_list.map(fault => [fault.fault1_category, fault.fault2_category, fault.fault3_category].flatMap(category => category?.name ?? []).join('/'))
  return [text(term('workOrder.faultType'), faults.join('\n')), text(term('workOrder.content'), content), text('处理结果', finish_content)]
}

export function complaintLines({ single, customer, linkman_name, linkman_mobile, content, attachments, problem_analysis }: Complaint): CardLine[] {
  return [
    text(label('single.name&&编号'), single?.code),
    text(term('customer.name'), customer?.name),
    text('联系人', linkman_name),
    text('联系电话', linkman_mobile),
    text('投诉内容', content),
    { label: '现场照片', value: attachments ?? [], type: 'attachments' },
    text('问题处理', problem_analysis),
  ]
}

/** Returns the status tag of a request. A paused work order shows "暂停" instead of its status. */
export function requestTag({ data_type, is_pause, status_name, status_tag_class }: ServiceRequest) {
  if (data_type !== 1 || is_pause === Enums.BOOL.NO.v)
    return { content: status_name, colorValue: status_tag_class }
  return is_pause === Enums.BOOL.YES.v ? { content: '暂停', colorValue: Enums.TAG_COLOR.RED.v } : undefined
}

const longest = 50

export const summary = (profile = '') => profile.length > longest ? `${profile.slice(0, longest)}......` : profile
