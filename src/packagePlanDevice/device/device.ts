import { deviceTeamSelect } from '@/api/dropdown'
import type { FilterItem } from '@/components/filterPanel/types'
import type { CellLine } from '@/components/record/cells'
import { toMinute } from '@/components/record/cells'
import { Enums } from '@/enums'
import { term } from '@/state/terms'
import type { CardColumn, CardLine } from '@/types/card'
import type { Device } from '@/types/device'
import { isDisabled } from '@/utils/records'
import { recently } from '@/utils/relativeTime'
import { optionsOf } from '../filterOptions'

/** What a card of the archive can show. */
export const cardConfig: CardColumn[] = [
  { cardIndex: 'standard', title: 'device.name&&规格', appTitle: 'device.name&&规格', dataIndex: 'standard', type: 'local', default: false },
  { cardIndex: 'code', title: 'device.name&&编号', appTitle: 'device.name&&编号', dataIndex: 'code', type: 'local', default: true },
  { cardIndex: 'category_path_names', title: 'device.name&&类别', appTitle: 'device.name&&类别', dataIndex: 'category_path_names', type: 'local', default: false },
  { cardIndex: 'device_qr_code.code', title: 'device.name&&二维码', appTitle: 'device.name&&二维码', dataIndex: 'device_qr_code.code', type: 'local', default: false },
  { cardIndex: 'resp_user', title: '负责人', dataIndex: 'resp_user', type: 'user', default: true },
  { cardIndex: 'team_id', title: '团队', dataIndex: 'team.name', type: 'txt', default: false },
  { cardIndex: 'workshop_path_names', title: 'workshop.name', dataIndex: 'workshop_path_names', type: 'local', default: false },
  { cardIndex: 'produce_line.name', title: 'produce_line.name', dataIndex: 'produce_line.name', type: 'local', default: false },
  { cardIndex: 'created_at', title: '创建时间', dataIndex: 'created_at', type: 'txt', default: false },
]

const choices = (...texts: string[]) => texts.map((text, value) => ({ value, text }))

export const statusArr = choices('全部', '启用', '禁用')
export const isBindingArr = choices('全部', '已绑定', '未绑定')
export const havePlanArr = choices('全部', '有', '无')

async function teams() {
  const { data } = await deviceTeamSelect()
  return { options: data.map(team => ({ ...team, value: team.id, text: team.name })) }
}

/** The filter writes what is chosen into its items, so every visit gets its own. */
export function createFilter(): FilterItem[] {
  const tree = { label: 'name', value: 'id', children: 'children' }
  return [
    { title: '启用/禁用', dataIndex: 'is_enable', searchKey: 'is_enable', type: 'radio-button', value: 0, options: statusArr },
    { title: 'device.name&&状态', dataIndex: 'device_status_id', searchKey: 'device_status_id', type: 'radio-button', value: 0, load: optionsOf('device_status', ({ id, name }) => ({ value: id, text: name })) },
    { title: '有无维保计划', dataIndex: 'is_have_plan', searchKey: 'is_have_plan', type: 'radio-button', value: 0, options: havePlanArr },
    { title: '是否绑定', dataIndex: 'has_bind', searchKey: 'has_bind', type: 'radio-button', value: 0, options: isBindingArr },
    { title: 'device.name&&produce_line.name', dataIndex: 'produce_line_id', searchKey: 'produce_line_id', viewId: 'produce_line_id', type: 'my-picker', value: 0, load: optionsOf('craft_produce_line') },
    { title: 'device.name&&编号', dataIndex: 'code', searchKey: 'code', type: 'input', inputType: 'text' },
    { title: 'device.name&&名称', dataIndex: 'name', searchKey: 'name', type: 'input', inputType: 'text' },
    { title: 'device.name&&类别', dataIndex: 'category_id', searchKey: 'type_id', viewId: 'type-id-category', type: 'multi-picker', categoryFieldNames: { ...tree, label: 'label', value: 'value' }, load: optionsOf('device_type') },
    { title: 'device.name&&二维码', dataIndex: 'qr_code', searchKey: 'qr_code', type: 'input', inputType: 'text' },
    { title: 'device.name&&workshop.name', dataIndex: 'workshop_id', searchKey: 'workshop', viewId: 'work-shop-category', type: 'multi-picker', categoryFieldNames: tree, load: optionsOf('category_workshop') },
    { title: '团队', dataIndex: 'team_id', searchKey: 'team_id', viewId: 'team_id', type: 'my-picker', value: 0, load: teams },
    { title: '负责人', dataIndex: 'duty_name', searchKey: 'duty_name', type: 'input', inputType: 'text', placeholder: '人名/简拼' },
    { title: '创建时间', dataIndex: 'createDate', searchKey: 'createDate', type: 'data', startK: 'created_at_start', endK: 'created_at_end' },
  ].map(item => ({ default: true, ...item } as FilterItem))
}

/** The conditions that an enterprise without workshops has no use for. */
export const isAboutWorkshops = ({ dataIndex }: FilterItem) => ['workshop_id', 'produce_line_id'].includes(dataIndex)

/** The same for the lines of cards. */
export function withoutWorkshops(lines: CardLine[] = []) {
  const hidden: unknown[] = [term('workshop.name'), term('produce_line.name')]
  return lines.filter(({ label }) => !hidden.includes(label))
}

export const withRecentTimes = (devices: Device[]) => devices.map(device => ({ ...device, created_at: recently(device.created_at) }))

interface Tag { text: string, code?: string, color?: string }

/** What the card of a device says at a glance, with the `TAG_COLOR` code or the status's own colour. */
export function tagsOf(device: Device): Tag[] {
  const { RED, BLUE, GRAY } = Enums.TAG_COLOR
  const { device_status: status, is_have_plan } = device
  return [
    ...isDisabled(device) ? [{ text: '已禁用', code: RED.v }] : [],
    ...status ? [{ text: status.name, color: status.color }] : [],
    is_have_plan === Enums.BOOL.YES.v ? { text: '有维保计划', code: BLUE.v } : { text: '无维保计划', code: GRAY.v },
  ]
}

/** What a device is. */
export function identityCells({ code, name, standard, device_status }: Device, chooseStatus: () => void): CellLine[] {
  const device = term('device.name')
  return [
    { label: `${device}编号`, value: code },
    { label: `${device}名称`, value: name },
    { label: `${device}规格`, value: standard },
    { label: `${device}状态`, value: device_status?.name, color: device_status?.color, tap: chooseStatus },
  ]
}

/** Where it belongs. */
export function placeCells(device: Device, showMaterials: () => void, hasWorkshops: boolean): CellLine[] {
  return [
    { label: `${term('device.name')}类别`, value: device.category_path_names },
    { label: '负责人', user: device.resp_user },
    { label: '团队', value: device.team?.name },
    { label: '物料清单', value: '查看', tap: showMaterials },
    ...hasWorkshops
      ? [
          { label: term('workshop.name'), value: device.workshop_path_names },
          { label: term('produce_line.name'), value: device.produce_line?.name },
        ]
      : [],
    { label: '创建时间', value: toMinute(device.created_at) },
  ]
}
