import { term } from '@/state/terms'
import type { InspectionPlan, PlanTarget } from '@/types/inspection'
import type { DisplayedTarget } from '../inspection/describeTarget'
import { getTargetTerm } from '../inspection/useKindSwitch'

export function getPlanTabs(plan: Pick<InspectionPlan, 'type'>) {
  const inspection = term('inspection.name')
  return [
    { key: 'detail', title: '计划详情' },
    { key: 'equipment', title: inspection + getTargetTerm(plan.type) },
    { key: 'calendar', title: `${inspection}月历` },
    { key: 'inspection_task', title: `${inspection}记录` },
  ]
}

/** Returns the devices or products of a plan. */
export function getPlanTargets({ device_relation_list, single_relation_list }: InspectionPlan) {
  return device_relation_list?.length ? device_relation_list : single_relation_list ?? []
}

/** Returns the name and code of a device or product, for products also the customer. */
export function getNameWithCustomer({ device, single }: PlanTarget) {
  const owner = single?.customer?.name ? `${single.customer.name}/` : ''
  return device ? `${device.name}[${device.code ?? ''}]` : `${owner}${single?.goods?.name ?? ''}[${single?.code ?? ''}]`
}

/** Converts a device or product of a plan for `InspectionDetail`. */
export function toDisplayedTarget({ device, single }: PlanTarget): DisplayedTarget {
  const { id = 0, code, standard, category_path_names, resp_user } = (device ?? single ?? {}) as Partial<DisplayedTarget>
  return {
    id,
    code,
    standard,
    resp_user,
    name: device ? device.name : single?.goods?.name,
    avatars: device ? device.avatars : single?.goods?.avatars,
    type: category_path_names || '无',
    typeName: device ? 'device' : 'single',
  }
}
