import type { Bool, FieldValue, StoredRecord } from '../../src/types/common'
import { daysAgo } from '../core/time'
import { optionValue, textValue } from './fields'

/** What is to be done on a machine again and again. `type` 1 means own devices, 2 products of customers. */
export interface InspectionPlan extends StoredRecord {
  name: string
  type: 1 | 2
  device_ids: number[]
  department_id: number
  resp_user_id: number
  cycle_name: string
  content: string
  is_enable: Bool
}

/** What was found at one maintenance or spot check. */
export interface InspectionRecord extends StoredRecord {
  type: 1 | 2
  plan_id: number
  device_id: number
  user_id: number
  fieldValueList: FieldValue[]
}

const plans: [name: string, cycle_name: string, content: string][] = [
  ['空压机月度保养', '每月一次', '更换滤芯，检查油位与排气温度'],
  ['机床季度保养', '每季度一次', '清洁导轨，校准主轴'],
  ['起重设备安全检查', '每周一次', '检查制动、钢丝绳与限位'],
]

export function seedInspections() {
  const inspection_plan = plans.map(([name, cycle_name, content], index): InspectionPlan => ({
    id: index + 1,
    enterprise_id: 1,
    name,
    type: 1,
    device_ids: [[8, 18, 28], [1, 2, 3, 11, 12], [9, 19, 29]][index],
    department_id: 6,
    resp_user_id: [6, 7, 8][index],
    cycle_name,
    content,
    is_enable: 1,
    created_at: daysAgo(430 - index * 200),
    del: 2,
  }))

  const records = (step: number) => Array.from({ length: 40 }, (_, index): InspectionRecord => {
    const { id: plan_id, device_ids, resp_user_id: user_id } = inspection_plan[index % 3]
    const isBad = index === 0
    return {
      id: index + 1,
      enterprise_id: 1,
      type: 1,
      plan_id,
      device_id: device_ids[Math.floor(index / 3) % (index % 2 ? 1 : device_ids.length)],
      user_id,
      fieldValueList: [
        { ...optionValue(20, isBad ? 2 : 1), is_exception: isBad ? 1 : 2 },
        { ...textValue(21, isBad ? 108 : 82), is_exception: isBad ? 1 : 2 },
        { ...textValue(22, '无'), is_exception: 2 },
      ],
      created_at: daysAgo((40 - index) * step, '10:20'),
      del: 2,
    }
  })

  return { inspection_plan, inspection_record: records(10), point_inspection_record: records(2) }
}
