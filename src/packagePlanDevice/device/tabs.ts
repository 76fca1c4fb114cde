import { deviceOrderFind } from '@/api/deviceOrder'
import { inspectionPlanFind } from '@/api/inspectionPlan'
import { inspectionRecordFind } from '@/api/inspectionRecord'
import { pointInspectionRecordFind } from '@/api/pointInspectionRecord'
import { Enums } from '@/enums'
import type { RecordKind } from '@/state/changes'
import { term } from '@/state/terms'
import type { CardLine } from '@/types/card'
import type { UserReference } from '@/types/user'
import { fromNowWithinYear } from '@/utils/relativeTime'
import { splitNamesIntoLines } from '@/utils/text'
import { getTargetName } from '../inspection/targets'

interface CardContent {
  title: string
  /** `code` is a `TAG_COLOR` code. */
  tag?: { text: string, code: string }
  user?: UserReference
  lines: CardLine[]
}

/** Tab of the device page that lists records of the device, such as its repair orders. */
export interface RecordTab {
  key: string
  title: string
  /** Permission to see the records. Without it, the tab is empty. Default: no permission needed. */
  permission?: string
  kind: RecordKind
  load: (params: any) => Promise<{ data: any[], count?: number }>
  conditions?: object
  detailUrl: string
  toCard: (row: any) => CardContent
}

/** Excludes the maintenance and the spot checks of customers' products. */
const deviceConditions = { type: Enums.MAINTENANCE_TYPE.MAINTENANCE.v }

const createLine = (label: string, value: unknown, type = 'txt'): CardLine => ({ label, value, type })

export function createRecordTabs(): RecordTab[] {
  const [device, inspection, spotCheck] = ['device.name', 'inspection.name', 'point_inspection.name'].map(key => term(key))
  return [
    {
      key: 'inspectionPlan',
      title: `${inspection}计划`,
      permission: 'inspectionCenter.inspectionPlanView',
      kind: 'inspection_plan',
      load: inspectionPlanFind,
      conditions: deviceConditions,
      detailUrl: '/packagePlanDevice/inspectionPlan/Detail',
      toCard: ({ name, department, resp_user, device_names, content, cycle_name, created_at }) => ({
        title: name,
        tag: department && { text: department.name, code: Enums.TAG_COLOR.BLUE.v },
        user: resp_user,
        lines: [
          createLine(`${device}名称`, splitNamesIntoLines(device_names)),
          createLine('备注', content),
          createLine('执行周期', cycle_name),
          createLine('创建时间', fromNowWithinYear(created_at)),
        ],
      }),
    },
    {
      key: 'inspectionRecord',
      title: `${inspection}记录`,
      permission: 'inspectionCenter.inspectionRecord',
      kind: 'inspection_record',
      load: inspectionRecordFind,
      conditions: deviceConditions,
      detailUrl: '/packagePlanDevice/inspectionRecord/Detail',
      toCard: ({ inspection_plan, user, created_at, ...record }) => ({
        title: getTargetName(record),
        lines: [
          createLine(`${inspection}计划`, inspection_plan?.name),
          createLine('执行人', user, 'user'),
          createLine('执行时间', created_at),
        ],
      }),
    },
    {
      key: 'deviceOrder',
      title: '维修工单',
      permission: 'deviceOrder.view',
      kind: 'device_order',
      load: deviceOrderFind,
      detailUrl: '/packagePlanDevice/deviceOrder/Detail',
      toCard: ({ code, status_name, status_tag_class, handlers, device_names, profile }) => ({
        title: code,
        tag: { text: status_name, code: status_tag_class },
        user: handlers?.[0],
        lines: [createLine(`${device}名称`, splitNamesIntoLines(device_names)), createLine('故障描述', profile)],
      }),
    },
    {
      key: 'checklistRecord',
      title: `${spotCheck}记录`,
      kind: 'point_inspection_record',
      load: pointInspectionRecordFind,
      conditions: deviceConditions,
      detailUrl: '/packagePlanDevice/spotCheckRecord/Detail',
      toCard: ({ point_inspection_plan, user, created_at }) => ({
        title: getTargetName({ device: point_inspection_plan?.device }),
        lines: [createLine(`${spotCheck}人`, user, 'user'), createLine(`${spotCheck}时间`, fromNowWithinYear(created_at))],
      }),
    },
  ]
}
