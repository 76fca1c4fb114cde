import { deviceOrderFind } from '@/api/deviceOrder'
import { inspectionPlanFind } from '@/api/inspectionPlan'
import { inspectionRecordFind } from '@/api/inspectionRecord'
import { pointInspectionRecordFind } from '@/api/pointInspectionRecord'
import { Enums } from '@/enums'
import type { RecordKind } from '@/state/changes'
import { term } from '@/state/terms'
import type { CardLine } from '@/types/card'
import type { PersonName } from '@/types/user'
import { recently } from '@/utils/relativeTime'
import { oneToALine } from '@/utils/text'
import { nameWithCode } from '../inspection/objects'

interface RecordCard {
  title: string
  /** `color` is a `TAG_COLOR` code. */
  tag?: { text: string, color: string }
  person?: PersonName
  lines: CardLine[]
}

/** Tab of the device page that lists records of the device, such as its repair orders. */
export interface RecordTab {
  key: string
  title: string
  /** Permission to see the records. Without it, the tab is empty. Default: no permission needed. */
  right?: string
  kind: RecordKind
  find: (condition: any) => Promise<{ data: any[], count?: number }>
  conditions?: object
  detailUrl: string
  card: (row: any) => RecordCard
}

const ofOwnDevices = { type: Enums.MAINTENANCE_TYPE.MAINTENANCE.v }

const line = (label: string, value: unknown, type = 'txt'): CardLine => ({ label, value, type })

export function createRecordTabs(): RecordTab[] {
  const [device, inspection, spotCheck] = ['device.name', 'inspection.name', 'point_inspection.name'].map(key => term(key))
  return [
    {
      key: 'inspectionPlan',
      title: `${inspection}计划`,
      right: 'inspectionCenter.inspectionPlanView',
      kind: 'inspection_plan',
      find: inspectionPlanFind,
      conditions: ofOwnDevices,
      detailUrl: '/packagePlanDevice/inspectionPlan/Detail',
      card: ({ name, department, resp_user, device_names, content, cycle_name, created_at }) => ({
        title: name,
        tag: department && { text: department.name, color: Enums.TAG_COLOR.BLUE.v },
        person: resp_user,
        lines: [line(`${device}名称`, oneToALine(device_names)), line('备注', content), line('执行周期', cycle_name), line('创建时间', recently(created_at))],
      }),
    },
    {
      key: 'inspectionRecord',
      title: `${inspection}记录`,
      right: 'inspectionCenter.inspectionRecord',
      kind: 'inspection_record',
      find: inspectionRecordFind,
      conditions: ofOwnDevices,
      detailUrl: '/packagePlanDevice/inspectionRecord/Detail',
      card: ({ inspection_plan, user, created_at, ...record }) => ({
        title: nameWithCode(record),
        lines: [line(`${inspection}计划`, inspection_plan?.name), line('执行人', user, 'user'), line('执行时间', created_at)],
      }),
    },
    {
      key: 'deviceOrder',
      title: '维修工单',
      right: 'deviceOrder.view',
      kind: 'device_order',
      find: deviceOrderFind,
      detailUrl: '/packagePlanDevice/deviceOrder/Detail',
      card: ({ code, status_name, status_tag_class, handlers, device_names, profile }) => ({
        title: code,
        tag: { text: status_name, color: status_tag_class },
        person: handlers?.[0],
        lines: [line(`${device}名称`, oneToALine(device_names)), line('故障描述', profile)],
      }),
    },
    {
      key: 'checklistRecord',
      title: `${spotCheck}记录`,
      kind: 'point_inspection_record',
      find: pointInspectionRecordFind,
      conditions: ofOwnDevices,
      detailUrl: '/packagePlanDevice/spotCheckRecord/Detail',
      card: ({ point_inspection_plan, user, created_at }) => ({
        title: nameWithCode({ device: point_inspection_plan?.device }),
        lines: [line(`${spotCheck}人`, user, 'user'), line(`${spotCheck}时间`, recently(created_at))],
      }),
    },
  ]
}
