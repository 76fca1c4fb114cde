/*
 * Covers maintenance plans, their tasks, the records of work done, and spot checks, for devices as
 * well as products of customers. A plan names the targets, the responsible person or team and the
 * check sheet; tasks and records refer to it by ID and look these up. The progress of a task isn't
 * stored but derived from its records by `getProgress`, on which the lists, the calendar and the
 * scan result all depend. Adding a record stores the row first and then the values of its check
 * sheet, whose fields depend on the plan.
 */
import dayjs from 'dayjs'
import type { CheckedItem, DeviceScanResult, InspectionRecord, MaintenanceType, SpotCheckRecord, TaskTarget } from '../../src/types/inspection'
import { display } from '../../src/enums/display'
import { service } from '../../src/enums/service'
import { rejectRequest } from '../core/requestError'
import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'
import type { Params } from '../core/params'
import { entity } from '../core/entity'
import { addFieldDefinitions, getFieldDefinitions, readFieldValues } from '../core/extensionFields'
import { joinNames } from '../core/names'
import { filterRows, matchesName, paginate } from '../core/query'
import { daysSince, formatDay } from '../core/time'
import { pathNames } from '../records/categories'
import { getCheckSheetModule } from '../records/inspections'
import type { StoredCheck, StoredPlan, StoredSpotCheckPlan, StoredTask } from '../records/inspections'
import { device, findQrCode } from './devices'
import { single } from './goods'
import { getUserSummary } from './people'
import { describePart, toPart, updateStock } from './spareParts'

const { BLUE, CYAN } = display.TAG_COLOR
/** `type` of a plan or record: for devices of the enterprise or for products of customers. */
const { MAINTENANCE: DEVICE, SINGLE: PRODUCT } = service.MAINTENANCE_TYPE
const { MY_RESP, MY_DEPARTMENT } = service.INSPECTION_PLAN_RANGE
/** `status` of a maintenance task. It is unfinished if its day has passed and a device or product wasn't checked. */
const taskStatus = { notStarted: 1, inProgress: 2, finished: 3, unfinished: 4 } as const
/**
 * Starts with Sunday because dayjs numbers the days of the week from 0 for Sunday.
 */
const weekdays = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']

/** Returns the target of a plan or record: a device as `{ device }`, or a product as `{ single }`. */
function getTarget(context: Context, type: MaintenanceType, id: unknown) {
  const targets = type === DEVICE.v ? device : single
  const row = targets.getRows(context).find(row => row.id === id)
  // The target is null if no row has this ID. Callers rely on that: the target list of a task
  // leaves it out, and a scan is rejected.
  const found = row ? targets.toResponse(context, row) : null
  return type === DEVICE.v ? { device: found } : { single: found }
}

function getTargetNames(context: Context, { type, object_ids }: StoredPlan) {
  const { store } = context
  if (type === DEVICE.v)
    return { device_names: joinNames(object_ids.map(id => store.device.find(device => device.id === id)?.name)) }
  // Products need the described rows, because their name comes from the goods and the customer's
  // name from the customer. Device names can be read directly from the store.
  const products = single.getAll(context).filter(({ id }) => object_ids.includes(id))
  return {
    single_names: joinNames(products.map(({ name }) => name)),
    customer_names: joinNames(products.map(({ customer }) => customer?.name)),
  }
}

/** Returns the status of a task and the IDs of its finished devices or products. Late records count as well. */
function getProgress({ store }: Context, task: StoredTask) {
  const { object_ids } = getPlan({ store }, task.plan_id)
  // Deleted records don't count, so deleting the only record of a device makes it open again.
  const records = store.inspection_record.filter(record => record.inspection_task_id === task.id && record.del !== 1)
  // A record has either a device ID or a product ID and null for the other, so `??` picks the one
  // that is set. Several records for the same target count once.
  const finishedIds = object_ids.filter(id => records.some(({ device_id, single_id }) => (device_id ?? single_id) === id))
  const daysSinceTask = daysSince(task.exec_date)
  // Completeness is tested before the day, so a task that was completed late is finished, not
  // unfinished. With one of two devices checked, it is not started before its day, in progress on
  // the day and unfinished from the next day on.
  const status: StoredTask['status'] = finishedIds.length === object_ids.length
    ? taskStatus.finished
    : daysSinceTask > 0 ? taskStatus.unfinished : daysSinceTask < 0 ? taskStatus.notStarted : taskStatus.inProgress
  // Compares days as text, which works because both have the form YYYY-MM-DD: "2024-05-03" is
  // later than "2024-05-02". One late record is enough.
  const isLate = records.some(({ created_at = '' }) => created_at.slice(0, 10) > task.exec_date)
  return {
    status,
    // `has_miss`: the day has passed and nothing was done. `has_overdue`: the task was done late or only in part.
    has_miss: status === taskStatus.unfinished && !finishedIds.length ? 1 as const : 2 as const,
    has_overdue: isLate || (status === taskStatus.unfinished && finishedIds.length) ? 1 as const : 2 as const,
    finishedIds,
    finished_at: records.at(-1)?.created_at,
  }
}

/**
 * Rejects the request if the plan doesn't exist, so callers can use the result without a null
 * check. It only needs the store, and the ID may be text.
 */
function getPlan({ store }: Pick<Context, 'store'>, id: unknown) {
  return store.inspection_plan.find(plan => plan.id === Number(id)) ?? rejectRequest('维保计划不存在', '005')
}

/** Whether the plan matches the filter `belonging`. If it is missing or 0, all plans match. */
function matchesBelonging({ resp_user_id, department_id }: StoredPlan, { belonging }: Params, { user }: Context) {
  return Number(belonging) === MY_RESP.v
    ? resp_user_id === user.id
    : Number(belonging) !== MY_DEPARTMENT.v || department_id === user.department_id
}

/** Returns the fields of a response that describe who does the maintenance. `user` is null if it is a team. */
function getResponsible({ store }: Context, { resp_type, resp_user_id, belong_team_id, department_id }: StoredPlan) {
  const team = store.team.find(({ id }) => id === belong_team_id)
  const user = resp_type === service.RESPONSIBILITY_TYPE.PEOPLE.v ? getUserSummary(store, resp_user_id) : null
  // Puts the top departments and their direct children into one list, so that a single `find`
  // covers both levels.
  const department = store.department.flatMap(({ children = [], ...node }) => [node, ...children]).find(({ id }) => id === department_id)
  return {
    user,
    department,
    belong_team: team && { id: team.id, name: team.name },
    resp_user_names: user?.real_name ?? '',
    resp_team_name: user ? '' : team?.name,
  }
}

const plan = entity('inspection_plan', {
  search: ['name', 'device_names', 'single_names'],
  describe: (row, context) => {
    // Takes `user` out so that it isn't sent under that name. The response has `resp_user`
    // instead, which is looked up separately and doesn't depend on whether a person or a team is
    // responsible.
    const { user, department, ...responsible } = getResponsible(context, row)
    // Progress is computed for each task of the plan, and the counts below are all taken from this
    // list.
    const tasks = context.store.inspection_task
      .filter(({ plan_id }) => plan_id === row.id)
      .map(task => ({ ...task, ...getProgress(context, task) }))
    const finished = tasks.filter(({ status }) => status === taskStatus.finished)
    // The first seven characters are the year and month, such as "2024-05". Only the missed and
    // overdue counts are limited to this month; the finished count covers all tasks.
    const thisMonth = tasks.filter(({ exec_date }) => exec_date.startsWith(formatDay(new Date()).slice(0, 7)))
    // `expiration_days` counts down, hence the minus sign: it is 10 if the plan ends in ten days
    // and -1 if it ended yesterday.
    return {
      ...responsible,
      ...getTargetNames(context, row),
      department,
      resp_user: getUserSummary(context.store, row.resp_user_id),
      plan_name: row.name,
      start_time: row.start_date,
      type_tag_class: row.type === DEVICE.v ? BLUE.v : CYAN.v,
      category_path_names: pathNames(context.store.inspection_plan_category, row.category_id),
      device_or_single_count: row.object_ids.length,
      device_count: row.object_ids.length,
      expiration_days: -daysSince(row.end_date),
      finish_task_count: finished.length,
      last_finish_task_finish_time: finished.at(-1)?.finished_at,
      miss_count: thisMonth.filter(({ has_miss }) => has_miss === 1).length,
      overdue_count: thisMonth.filter(({ has_overdue }) => has_overdue === 1).length,
    }
  },
  detail: (row, context) => {
    const { inspection_content_id } = row
    // All targets of a plan share one check sheet, so the count is determined once and repeated
    // for each of them.
    const content_item_count = getFieldDefinitions(context, getCheckSheetModule(inspection_content_id)).length
    const relations = row.object_ids.map((id) => {
      const found = getTarget(context, row.type, id)
      return { [row.type === DEVICE.v ? 'device_id' : 'single_id']: id, ...found, inspection_content_id, content_item_count }
    })
    // The type of the plan decides the name of the list as well as the name of the ID in its
    // entries.
    return { [row.type === DEVICE.v ? 'device_relation_list' : 'single_relation_list']: relations }
  },
  // Gets the described row. Either the user names or the team name is empty, so joining them lets
  // `duty_name` match whichever is responsible.
  filter: (row, params, context) => matchesBelonging(row, params, context)
    && matchesTargets(row, params, context)
    && (!params.duty_name || matchesName(`${row.resp_user_names}${row.resp_team_name}`, params.duty_name))
    && isWithinHours(row.plan_execute_times.split(','), params),
})

/** Whether a device or product of the plan matches the filter, for example by `device_code` or `workshop_id`. */
function matchesTargets({ type, object_ids }: StoredPlan, params: Params, context: Context) {
  const { device_name, device_code, workshop_id, produce_line_id, goods_name, single_code, customer_name } = params
  // Each type has its own parameters, so a product filter such as `customer_name` has no effect on
  // device plans.
  const [targets, id, conditions] = type === DEVICE.v
    ? [device, params.device_id, { name: device_name, code: device_code, workshop_id, produce_line_id }] as const
    : [single, params.single_id, { goods_name, code: single_code, customer_name }] as const
  // Narrows the rows down to the plan's targets before describing them, which avoids building
  // responses for unrelated rows.
  const rows = targets.getRows(context).filter(row => object_ids.includes(row.id) && (!id || row.id === Number(id)))
  // One matching target is enough for the plan to be listed. A plan without any existing target is
  // never listed.
  return filterRows(rows.map(row => targets.toResponse(context, row)), conditions, []).length > 0
}

/** Whether one of the ranges, such as "08:00~09:00", is within the hours of the filter. */
function isWithinHours(timeRanges: string[], { exec_time_start, exec_time_end }: Params) {
  // Compares times as text, so hours need their leading zero. For "08:00~09:00", the first and
  // last five characters are the start and the end: a filter from 08:30 excludes it, while one
  // from 07:00 to 09:00 includes it.
  return timeRanges.some(range =>
    (!exec_time_start || range.slice(0, 5) >= exec_time_start) && (!exec_time_end || range.slice(-5) <= exec_time_end))
}

const task = entity('inspection_task', {
  search: ['plan.name', 'device_names', 'single_names', 'customer_names'],
  describe: (row, context) => {
    const plan = getPlan(context, row.plan_id)
    const { user, department, ...responsible } = getResponsible(context, plan)
    // Takes out the finished IDs and the finish time, so that the response only contains their
    // number as `already_exec_count`.
    const { finishedIds, finished_at, ...progress } = getProgress(context, row)
    // The responsible person or team and the targets come from the plan, so a change to the plan
    // also shows in its existing tasks. `department` and `team` are null if a person is
    // responsible.
    return {
      ...progress,
      ...responsible,
      ...getTargetNames(context, plan),
      plan: { ...plan, category_path_names: pathNames(context.store.inspection_plan_category, plan.category_id) },
      type: plan.type,
      execute_time: `${row.exec_date} ${row.start_time}`,
      date_with_week_name: `${row.exec_date} ${weekdays[dayjs(row.exec_date).day()]}`,
      cycle_name: plan.cycle_name,
      inspection_content_id: plan.inspection_content_id,
      field_ids: getFieldDefinitions(context, getCheckSheetModule(plan.inspection_content_id)).map(({ id }) => id).join(','),
      belong_team_id: plan.belong_team_id,
      resp_user: user,
      department: user ? null : department,
      team: user ? null : responsible.belong_team,
      already_exec_count: finishedIds.length,
      device_or_single_count: plan.object_ids.length,
    }
  },
  // `belonging` is checked against the plan, which holds the responsible user and department. A
  // task has a single time range, which is joined with "~" to get the form that `isWithinHours`
  // cuts apart.
  filter: (row, params, context) => matchesBelonging(getPlan(context, row.plan_id), params, context)
    && (!params.duty_name || matchesName(`${row.resp_user_names}${row.team?.name ?? ''}`, params.duty_name))
    && isWithinHours([`${row.start_time}~${row.end_time}`], params),
})

/** Adds leading zeros, because the app sends days without them. */
const addLeadingZeros = (day?: string) => day && formatDay(day)

const listTasks: Operation = (context) => {
  // Takes the two days out of the parameters and passes them on in padded form, so "2024-5-3"
  // becomes "2024-05-03" like the stored days.
  const { exec_date_start, exec_date_end, ...params } = context.params
  return paginate(
    task.select(context, { ...params, exec_date_start: addLeadingZeros(exec_date_start), exec_date_end: addLeadingZeros(exec_date_end) }),
    params,
  )
}

const listTaskTargets: Operation = (context) => {
  const { params } = context
  const row = task.find(context) as StoredTask
  const plan = getPlan(context, row.plan_id)
  const { finishedIds } = getProgress(context, row)
  const content_items = getFieldDefinitions(context, getCheckSheetModule(plan.inspection_content_id)).map(({ id }) => ({ id }))
  // `flatMap` lets a target that no longer exists disappear from the list instead of leaving a
  // null entry.
  const rows = plan.object_ids.flatMap((id) => {
    // The result has a single key, `device` or `single`, so the first value is the target for
    // either type.
    const found = Object.values(getTarget(context, plan.type, id))[0]
    return found
      ? [{
          ...found,
          plan_id: plan.id,
          plan_name: plan.name,
          inspection_task_id: row.id,
          inspection_content_id: plan.inspection_content_id,
          content_items,
          done_status: finishedIds.includes(id) ? 1 : null,
        } as TaskTarget]
      : []
  })
  // Only the keyword is used as a filter, because the other parameters, such as the ID, describe
  // the task and not its targets.
  return paginate(filterRows(rows, { keyword: params.keyword }, ['name', 'code']), params)
}

/** Returns the color of a day in the calendar: red if a task was missed or overdue, otherwise by the lowest status. */
function getDayColor(tasks: Pick<ReturnType<typeof getProgress>, 'status' | 'has_miss' | 'has_overdue'>[]) {
  // This also covers every unfinished task, since such a task is either missed or overdue. That is
  // why the colors below need no entry for that status.
  if (tasks.some(({ has_miss, has_overdue }) => has_miss === 1 || has_overdue === 1))
    return '#f41b26'
  // With one finished task (3) and one in progress (2), the minimum is 2, so the day only gets the
  // color for finished when all its tasks are.
  return {
    [taskStatus.notStarted]: '#8a8a8a',
    [taskStatus.inProgress]: '#fd8a25',
    [taskStatus.finished]: '#00A578',
  }[Math.min(...tasks.map(({ status }) => status!)) as 1]
}

const getCalendar: Operation = (context) => {
  const { id, month } = context.params
  // `month` has no leading zero, as in "2024-5", so the day of the task is formatted the same way
  // before comparing.
  const tasks = context.store.inspection_task.filter(({ plan_id, exec_date }) =>
    plan_id === Number(id) && dayjs(exec_date).format('YYYY-M') === month)
  // The set gives each day one entry, even if the plan has several tasks on it.
  return {
    data: [...new Set(tasks.map(({ exec_date }) => exec_date))].map(date => ({
      date,
      color: getDayColor(tasks.filter(({ exec_date }) => exec_date === date).map(row => getProgress(context, row))),
    })),
  }
}

/** Returns what the responses for maintenance records and spot checks have in common. */
function describeCheckSheet(row: StoredCheck, context: Context) {
  // Copies `is_exception` from the value into its field definition as well, so the response has it
  // in both places.
  const fieldValueList = addFieldDefinitions(context, getCheckSheetModule(row.inspection_content_id), row.fieldValueList)
    .map(({ field, ...value }) => ({ ...value, field: { ...field!, is_exception: value.is_exception } }))
  // One exceptional value makes the whole sheet exceptional. `ext_data` repeats the values in a
  // flat form, without the nested field.
  return {
    ...getTarget(context, row.type, row.device_id ?? row.single_id),
    user: getUserSummary(context.store, row.user_id),
    belong_team: context.store.team.find(({ id }) => id === row.belong_team_id),
    is_exception: fieldValueList.some(({ is_exception }) => is_exception === 1) ? 1 as const : 2 as const,
    fieldValueList,
    ext_data: fieldValueList.map(({ field: { label, describe, type }, the_value, is_exception }): CheckedItem => ({
      label,
      describe,
      type,
      value: the_value,
      is_exception,
    })),
  }
}

/** Stores the values of the check sheet. Its fields depend on the plan, so `entity` doesn't handle them. */
function saveCheckSheet(row: StoredCheck, context: Context) {
  // Runs after saving, because the check sheet is found through the `inspection_content_id` of the
  // stored row. The values are read from the request itself, as `toStored` doesn't pass them on.
  row.fieldValueList = readFieldValues(context, getCheckSheetModule(row.inspection_content_id), context.params)
}

const record = entity('inspection_record', {
  search: ['inspection_plan.name', 'device.name', 'device.code', 'single.name', 'single.code'],
  describe: (row, context): Partial<InspectionRecord> => {
    const { id, name } = getPlan(context, row.plan_id)
    // A repair order points to the record, not the other way round, so it has to be searched for.
    // Deleted orders are ignored.
    const order = context.store.device_order.find(({ inspection_record_id, del }) => inspection_record_id === row.id && del !== 1)
    const checkSheet = describeCheckSheet(row, context)
    return {
      ...checkSheet,
      inspection_plan: { id, name },
      device_order: order ? { id: order.id, code: order.code } : null,
      goods_record: row.goods_record.map(line => describePart(context, line)),
    }
  },
  // Gets the described row. `category_path_ids` includes the parent categories, so filtering by a
  // parent also finds products in its subcategories. Records of devices have no product and drop
  // out as soon as a category is given.
  filter: ({ inspection_plan, single }, { plan_name, goods_name, goods_category_id }) =>
    matchesName(inspection_plan!.name, plan_name) && matchesName(single?.name, goods_name)
    && (!goods_category_id || Boolean(single?.category_path_ids?.includes(Number(goods_category_id)))),
  toStored: ({ plan_id, inspection_task_id, inspection_content_id, device_id, single_id, belong_team_id, goods_list = [] }, context) => {
    // The type is taken from the plan, not from the request. It decides which of the two target
    // IDs is stored and which is null, as `getProgress` expects.
    const { type } = getPlan(context, plan_id)
    const parts = goods_list.map(toPart)
    // Books the used parts. Records can be added but not edited through the operations below, so
    // this runs once per record and there is no earlier list of parts to pass.
    updateStock(context, [], parts)
    return {
      type,
      plan_id: Number(plan_id),
      inspection_task_id: Number(inspection_task_id),
      inspection_content_id: Number(inspection_content_id),
      device_id: type === DEVICE.v ? Number(device_id) : null,
      single_id: type === PRODUCT.v ? Number(single_id) : null,
      belong_team_id,
      user_id: context.user.id,
      goods_record: parts,
    }
  },
  afterSave: saveCheckSheet,
})

function getSpotCheckPlan({ store }: Context, id: unknown) {
  // Like `getPlan`, this rejects the request if there is no such plan, so the callers can
  // destructure the result directly.
  return store.point_inspection_plan.find(plan => plan.id === Number(id)) ?? rejectRequest('点检计划不存在', '005')
}

const spotCheck = entity('point_inspection_record', {
  search: ['device.name', 'device.code', 'single.name', 'single.code'],
  describe: (row, context): Partial<SpotCheckRecord> => {
    const checkSheet = describeCheckSheet(row, context)
    // The target was already described for the check sheet, so the nested plan reuses it instead
    // of looking it up again.
    const { device, single } = checkSheet as Pick<SpotCheckRecord, 'device' | 'single'>
    return { ...checkSheet, point_inspection_plan: { ...getSpotCheckPlan(context, row.plan_id), device, single } }
  },
  toStored: ({ plan_id, belong_team_id }, context) => {
    // A spot check plan has exactly one target, so the request only needs the ID of the plan;
    // target and check sheet follow from it.
    const { type, object_id, inspection_content_id } = getSpotCheckPlan(context, plan_id)
    return {
      type,
      plan_id: Number(plan_id),
      inspection_content_id,
      device_id: type === DEVICE.v ? object_id : null,
      single_id: type === PRODUCT.v ? object_id : null,
      belong_team_id,
      user_id: context.user.id,
      goods_record: [],
    }
  },
  afterSave: saveCheckSheet,
})

function withLastCheck({ store }: Context, plan: StoredSpotCheckPlan) {
  // Searches from the end, so it finds the check that was added last. The time is undefined if the
  // plan has no check yet.
  const last = store.point_inspection_record.findLast(({ plan_id, del }) => plan_id === plan.id && del !== 1)
  return { ...plan, last_execute_time: last?.created_at }
}

/** Returns the device or product of a scanned QR code, with its open tasks: all of today, and the next 8. */
const getScannedTarget: Operation = (context) => {
  const { params: { type, qr_id }, store } = context
  // Every type other than "s" is treated as a device.
  const targetType = type === 's' ? PRODUCT.v : DEVICE.v
  // A product stores its `qr_id` itself, whereas a device is found through a separate QR code row
  // that refers to it.
  const id = targetType === PRODUCT.v ? single.getRows(context).find(row => row.qr_id === qr_id)?.id : findQrCode(context, qr_id)?.device_id
  const [key, found] = Object.entries(getTarget(context, targetType, id))[0]
  // Covers both an unknown code and a code whose device or product can't be found. The `id!` below
  // relies on this check.
  if (!found)
    rejectRequest('二维码未绑定')
  const spotCheckPlan = store.point_inspection_plan.find(plan => plan.type === targetType && plan.object_id === id)
  // Keeps tasks of today and later that include the target and in which it hasn't been checked. A
  // task stays open for this target even if its others are done, and disappears once this one is
  // done. Sorting by day puts the nearest tasks first.
  const openTasks = store.inspection_task
    .filter(row => daysSince(row.exec_date) <= 0
      && getPlan(context, row.plan_id).type === targetType
      && getPlan(context, row.plan_id).object_ids.includes(id!))
    .filter(row => !getProgress(context, row).finishedIds.includes(id!))
    .toSorted((a, b) => a.exec_date.localeCompare(b.exec_date))
  // Responses are only built for the tasks that are returned, because describing a task also
  // computes its progress and its names.
  const todayTasks = openTasks.filter(row => daysSince(row.exec_date) === 0).map(row => task.toResponse(context, row))
  // `key` is `device` or `single`. The spot check plan is only added if the target has one, and
  // `current_task` is null if nothing is open today.
  const data = {
    [key]: { ...found, ...(spotCheckPlan && { point_inspection_plan: withLastCheck(context, spotCheckPlan) }) },
    current_task: todayTasks[0] ?? null,
    today_task: todayTasks,
    task_list: openTasks.filter(row => daysSince(row.exec_date) < 0).slice(0, 8).map(row => task.toResponse(context, row)),
  } as DeviceScanResult
  return { data }
}

export const operations: Operations = {
  '/inspection_plan/list': plan.list,
  '/inspection_plan/detail': plan.detail,
  '/inspection_plan/calendar': getCalendar,

  '/inspection_task/list': listTasks,
  '/inspection_task/detail': task.detail,
  '/inspection_task/device_or_single_list_page': listTaskTargets,
  '/inspection_task/scan_device': getScannedTarget,

  '/inspection_record/list': record.list,
  '/inspection_record/mini_plan_tab_list': record.list,
  '/inspection_record/detail': record.detail,
  '/inspection_record/add': record.add,
  '/inspection_record/get_exception_field_list': (context) => {
    // Uses the response rather than the stored row, so that the exceptional values come with their
    // field definitions.
    const { fieldValueList } = record.toResponse(context, record.find(context))
    return { data: fieldValueList.filter((value: { is_exception: number }) => value.is_exception === 1) }
  },

  '/point_inspection_record/list': spotCheck.list,
  '/point_inspection_record/detail': spotCheck.detail,
  '/point_inspection_record/add': spotCheck.add,
}
