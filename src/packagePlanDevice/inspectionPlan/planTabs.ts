import { term } from '@/state/terms'
import type { InspectionPlan, PlanObject } from '@/types/inspection'
import type { ShownObject } from '../inspection/objectFace'
import { thingName } from '../inspection/useKindSwitch'

export function planTabs(plan: Pick<InspectionPlan, 'type'>) {
  const inspection = term('inspection.name')
  return [
    { key: 'detail', title: '计划详情' },
    { key: 'equipment', title: inspection + thingName(plan.type) },
    { key: 'calendar', title: `${inspection}月历` },
    { key: 'inspection_task', title: `${inspection}记录` },
  ]
}

/** What a plan covers: machines, or products with their customers. */
export const coveredBy = ({ device_relation_list, single_relation_list }: InspectionPlan) => device_relation_list?.length ? device_relation_list : single_relation_list ?? []

/** A machine or product as the line that opens its page. */
export function lineOf({ device, single }: PlanObject) {
  const owner = single?.customer?.name ? `${single.customer.name}/` : ''
  return device ? `${device.name}[${device.code ?? ''}]` : `${owner}${single?.goods?.name ?? ''}[${single?.code ?? ''}]`
}

/** The same as its card shows it. */
export function cardOf({ device, single }: PlanObject): ShownObject {
  const { id = 0, code, standard, category_path_names } = (device ?? single ?? {}) as Partial<ShownObject>
  return {
    id,
    code,
    standard,
    name: device ? device.name : single?.goods?.name,
    avatars: device ? device.avatars : single?.goods?.avatars,
    type: category_path_names || '无',
    typeName: device ? 'device' : 'single',
  }
}
