import { column } from '@/components/card/column'
import { deviceTeamSelect } from '@/api/dropdown'
import { dateRange, input, picker, radio, treeNode } from '@/components/filterPanel/items'
import type { FilterItem } from '@/components/filterPanel/types'
import { defaultFieldNames } from '@/components/picker/cascade'
import type { CellLine } from '@/components/record/cells'
import { removeSeconds } from '@/components/record/cells'
import { Enums } from '@/enums'
import { term } from '@/state/terms'
import type { CardLine } from '@/types/card'
import type { Device } from '@/types/device'
import { isDisabled } from '@/utils/records'
import { fromNowWithinYear } from '@/utils/relativeTime'
import { createOptionsLoader } from '../filterOptions'
import { createTeamFilter } from '../inspection/filter'

export const cardConfig = [
  column('device.name&&规格', 'standard', 'local', false),
  column('device.name&&编号', 'code', 'local'),
  column('device.name&&类别', 'category_path_names', 'local', false),
  column('device.name&&二维码', 'device_qr_code.code', 'local', false),
  column('负责人', 'resp_user', 'user'),
  column('团队', 'team.name', 'txt', false, { cardIndex: 'team_id' }),
  column('workshop.name', 'workshop_path_names', 'local', false),
  column('produce_line.name', 'produce_line.name', 'local', false),
  column('创建时间', 'created_at', 'txt', false),
]

export function createFilter(): FilterItem[] {
  return [
    radio('启用/禁用', 'is_enable', ['启用', '禁用']),
    // `options: undefined` removes the default option "全部", because the loaded options don't include it either.
    radio('device.name&&状态', 'device_status_id', [], {
      options: undefined,
      load: createOptionsLoader('device_status', ({ id, name }) => ({ value: id, text: name })),
    }),
    radio('有无维保计划', 'is_have_plan', ['有', '无']),
    radio('是否绑定', 'has_bind', ['已绑定', '未绑定']),
    picker('device.name&&produce_line.name', 'produce_line_id', createOptionsLoader('craft_produce_line')),
    input('device.name&&编号', 'code'),
    input('device.name&&名称', 'name'),
    treeNode('device.name&&类别', 'category_id', createOptionsLoader('device_type'), {
      searchKey: 'type_id',
      categoryFieldNames: defaultFieldNames,
    }),
    input('device.name&&二维码', 'qr_code'),
    treeNode('device.name&&workshop.name', 'workshop_id', createOptionsLoader('category_workshop'), { searchKey: 'workshop' }),
    createTeamFilter(deviceTeamSelect, 'team_id'),
    input('负责人', 'duty_name', '人名/简拼'),
    dateRange('创建时间', 'created_at', { savedAs: 'createDate' }),
  ]
}

/** Removes the workshop and the production line from the lines of a card. */
export function removeWorkshopLines(lines: CardLine[] = []) {
  const hiddenLabels: unknown[] = [term('workshop.name'), term('produce_line.name')]
  return lines.filter(({ label }) => !hiddenLabels.includes(label))
}

export function formatCreationTimes(devices: Device[]) {
  return devices.map(device => ({ ...device, created_at: fromNowWithinYear(device.created_at) }))
}

interface Tag { text: string, code?: string, color?: string }

/** Returns the tags of a device. `code` is a `TAG_COLOR` code, `color` is a CSS color. */
export function getTags(device: Device): Tag[] {
  const { RED, BLUE, GRAY } = Enums.TAG_COLOR
  const { device_status: status, is_have_plan } = device
  return [
    ...isDisabled(device) ? [{ text: '已禁用', code: RED.v }] : [],
    ...status ? [{ text: status.name, color: status.color }] : [],
    is_have_plan === Enums.BOOL.YES.v ? { text: '有维保计划', code: BLUE.v } : { text: '无维保计划', code: GRAY.v },
  ]
}

export function getIdentityCells({ code, name, standard, device_status }: Device, openStatusPicker: () => void): CellLine[] {
  const deviceTerm = term('device.name')
  return [
    { label: `${deviceTerm}编号`, value: code },
    { label: `${deviceTerm}名称`, value: name },
    { label: `${deviceTerm}规格`, value: standard },
    { label: `${deviceTerm}状态`, value: device_status?.name, color: device_status?.color, tap: openStatusPicker },
  ]
}

export function getDetailCells(device: Device, showMaterials: () => void, hasWorkshops: boolean): CellLine[] {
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
    { label: '创建时间', value: removeSeconds(device.created_at) },
  ]
}
