/*
 * Answers the lists of inspection plans, inspection records and spot checks. Both kinds of record
 * go through `describeRecord`, which looks up the plan, the device and the user, and each then
 * arranges the result under its own keys.
 */
import type { Answers } from '../core/answer'
import type { Context } from '../core/context'
import { entity } from '../core/entity'
import { categoryPath } from '../records/categories'
import type { InspectionRecord } from '../records/inspections'
import { device } from './devices'
import { personName } from './people'

function deviceOf(context: Context, id: number) {
  // Gives undefined for an unknown ID; otherwise the device comes with the derived fields of the
  // device entity.
  const row = context.store.device.find(device => device.id === id)
  return row && device.show(context, row)
}

const plan = entity('inspection_plan', {
  describe: (row, { store }) => {
    // The names are joined by a backslash and the letter n, two characters and not a line break.
    // The department is the last entry of its path.
    const devices = row.device_ids.map(id => store.device.find(device => device.id === id)?.name)
    return { department: categoryPath(store.department, row.department_id).at(-1), resp_user: personName(store, row.resp_user_id), device_names: devices.join('\\n') }
  },
  filter: (row, { device_id }) => !device_id || row.device_ids.includes(Number(device_id)),
})

function describeRecord(row: InspectionRecord, context: Context) {
  const found = context.store.inspection_plan.find(({ id }) => id === row.plan_id)
  return { plan: found && { id: found.id, name: found.name }, device: deviceOf(context, row.device_id), user: personName(context.store, row.user_id) }
}

/** The items of the only check sheet there is. */
const module = 'INSPECTION_CONTENT_ITEM_1'

const record = entity('inspection_record', {
  module,
  describe: (row, context) => {
    const { plan, ...rest } = describeRecord(row, context)
    return { ...rest, inspection_plan: plan }
  },
})

const spotCheck = entity('point_inspection_record', {
  module,
  describe: (row, context) => {
    // Here the device belongs inside the plan. If the plan is not found, the object holds the
    // device alone, because spreading undefined adds nothing.
    const { plan, device, user } = describeRecord(row, context)
    return { point_inspection_plan: { ...plan, device }, user }
  },
})

export const answers: Answers = {
  '/inspection_plan/list': plan.list,
  '/inspection_record/list': record.list,
  '/inspection_record/get_exception_field_list': context => ({
    data: record.show(context, record.find(context)).fieldValueList.filter((value: { is_exception: number }) => value.is_exception === 1),
  }),
  '/point_inspection_record/list': spotCheck.list,
}
