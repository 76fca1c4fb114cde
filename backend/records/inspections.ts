/*
 * Creates maintenance plans, the tasks that follow from them and the records of completed checks,
 * and does the same for spot checks without tasks. Data flows one way: planRows become plans,
 * plans are expanded into dated tasks, and tasks up to today become records with generated values.
 * Dates are relative to the current day, so the demo always has work due now. Plans are looked up
 * by ID minus 1, which requires their array to stay in creation order.
 */
import dayjs from 'dayjs'
import { service } from '../../src/enums/service'
import type { CategoryNode, FieldDefinition, FieldValue } from '../../src/types/common'
import type { GoodsRecord } from '../../src/types/device'
import type { InspectionPlan, InspectionRecord, InspectionTask, SpotCheckPlan } from '../../src/types/inspection'
import { dateDaysAgo, formatDay, formatPastTime, timeDaysAgo } from '../core/time'
import { getImageUrl } from '../images/index'
import { categoryNode } from './categories'
import { seedFields } from './fields'

/** `type` of a plan or record: for devices of the enterprise or for products of customers. */
const { MAINTENANCE: DEVICE, SINGLE: PRODUCT } = service.MAINTENANCE_TYPE
/**
 * Plans are assigned to a person unless their row sets a team through `more`.
 */
const { PEOPLE, TEAM } = service.RESPONSIBILITY_TYPE

/**
 * Adds the links that the seeds need to create tasks and records from a plan.
 */
export interface StoredPlan extends InspectionPlan {
  /** IDs of devices or products, depending on the `type` of the plan. */
  object_ids: number[]
  /**
   * Also becomes the `user_id` of the records created from this plan.
   */
  resp_user_id: number
  department_id: number
}

/**
 * One time slot on one day, so a plan with two slots has two tasks per day.
 */
export interface StoredTask extends InspectionTask {
  /**
   * Day as text from `formatDay`. It is compared with today as a string, so the format must sort
   * in date order.
   */
  exec_date: string
}

/**
 * Covers a single device or product, unlike a maintenance plan with its list.
 */
export interface StoredSpotCheckPlan extends SpotCheckPlan {
  /**
   * ID of a device or a product, depending on `type`.
   */
  object_id: number
}

/** Record of a maintenance task or a spot check. */
export interface StoredCheck extends InspectionRecord {
  /**
   * Set for maintenance records only; spot checks have no tasks.
   */
  inspection_task_id?: number
  /**
   * Copied from the plan, and selects the check sheet whose items `fieldValueList` answers.
   */
  inspection_content_id: number
  /**
   * Exactly one of `device_id` and `single_id` is set in the seeded records, according to `type`.
   */
  device_id: number | null
  single_id: number | null
  user_id: number
  goods_record: GoodsRecord[]
}

/**
 * Builds the module name under which the items of a check sheet are stored as fields. Content 1
 * gives `INSPECTION_CONTENT_ITEM_1`, and the number 1 and the string '1' give the same result.
 */
export const getCheckSheetModule = (contentId: unknown) => `INSPECTION_CONTENT_ITEM_${contentId}`

/**
 * Short form of a plan. Its tasks are calculated from the cycle and counts rather than listed.
 */
interface PlanRow {
  name: string
  /**
   * The number of days spaces the tasks; the name is only shown as the cycle of the plan.
   */
  cycle: [days: number, name: string]
  /** Days from today until the next task. Negative if the plan has ended. */
  daysToNextTask: number
  /**
   * Number of task days before the next one. Together with the cycle it fixes the oldest date: 9
   * tasks of 30 days, with the next one tomorrow, start 269 days ago.
   */
  pastTasks: number
  /** ID of the check sheet. */
  contentId: number
  /** IDs of devices or products, as in `object_ids`. */
  objectIds: number[]
  /**
   * The person responsible, even if `more` assigns the plan to a team.
   */
  responsibleUserId: number
  note?: string
  /**
   * Replaces generated values of the plan, since it is spread last.
   */
  more?: Partial<StoredPlan>
}

/** The first plan must have the oldest task, because a repair order for device 8 refers to the oldest record. */
const planRows: PlanRow[] = [
  { name: '空压机月度保养', cycle: [30, '每月一次'], daysToNextTask: 1, pastTasks: 9, contentId: 1, objectIds: [8, 18, 28], responsibleUserId: 6, note: '更换滤芯，检查油位与排气温度' },
  { name: '机床季度保养', cycle: [90, '每季度一次'], daysToNextTask: 0, pastTasks: 2, contentId: 2, objectIds: [1, 2, 3, 11, 12], responsibleUserId: 7, note: '清洁导轨，校准主轴', more: { notice_cycle: 30 } },
  { name: '起重设备安全检查', cycle: [7, '每周一次'], daysToNextTask: 0, pastTasks: 12, contentId: 3, objectIds: [9, 19, 29], responsibleUserId: 1, note: '检查制动、钢丝绳与限位' },
  { name: '机床日保养', cycle: [1, '每天一次'], daysToNextTask: 0, pastTasks: 20, contentId: 4, objectIds: [1, 2, 11], responsibleUserId: 11, more: { resp_type: TEAM.v, plan_execute_times: '08:00~09:00,16:30~17:30' } },
  { name: '喷涂线周保养', cycle: [7, '每周一次'], daysToNextTask: 3, pastTasks: 4, contentId: 4, objectIds: [7, 17, 27], responsibleUserId: 11, more: { is_enable: 2 } },
  { name: '客户加工中心季度巡检', cycle: [15, '每半月一次'], daysToNextTask: 0, pastTasks: 6, contentId: 2, objectIds: [1, 2, 3], responsibleUserId: 6, more: { type: PRODUCT.v } },
  { name: '客户激光设备月度保养（含光路清洁与镜片更换）', cycle: [30, '每月一次'], daysToNextTask: 5, pastTasks: 4, contentId: 3, objectIds: [6, 7, 18, 19], responsibleUserId: 7, more: { type: PRODUCT.v, resp_type: TEAM.v } },
  { name: '焊接机器人试运行检查', cycle: [7, '每周一次'], daysToNextTask: -14, pastTasks: 5, contentId: 4, objectIds: [6, 16], responsibleUserId: 8, more: { end_date: dateDaysAgo(10) } },
]

/**
 * `category_id` of a plan uses the children: 5 for products of customers, 3 for check sheet 3 and
 * 2 for the rest.
 */
const planCategory: CategoryNode[] = [
  categoryNode(1, '自有设备', [categoryNode(2, '保养'), categoryNode(3, '安全检查')]),
  categoryNode(4, '客户设备', [categoryNode(5, '巡检')]),
]

/** Returns a demo value for an item of a check sheet. Only items with a rule for abnormal values can be abnormal. */
function createValue(
  { name, type, field_options = [], inspection_content_field: abnormalRule }: FieldDefinition,
  isAbnormal: boolean,
): FieldValue {
  // Values count as normal (`is_exception` 2) unless `more` overrides this.
  const value = (the_value: string, more = {}): FieldValue => ({ field_name: name, the_value, is_exception: 2, ...more })
  // Stays empty if the item has no rule, so the branches below fall back to a normal value even
  // when an abnormal one was requested.
  const exception = isAbnormal && abnormalRule ? { is_exception: 1 as const } : {}
  if (type === 'selector' || type === 'multi_selector') {
    // Takes the first option as normal and the second as abnormal. This fits the oil level, whose
    // options are normal and low with a rule for low. Check sheets must keep that order.
    const { the_key, the_value } = field_options[exception.is_exception ? 1 : 0]
    return value(the_value, { the_key: String(the_key), ...exception })
  }
  if (type === 'num_ipt') {
    // Missing limits count as 0 and 100. For limits 60 and 95, the normal value is the middle,
    // 77.5, and the abnormal one is 95 * 1.2 = 114. `toFixed` removes rounding noise, and `Number`
    // drops trailing zeros.
    const [lower, upper] = [abnormalRule?.lower_limit ?? 0, abnormalRule?.upper_limit ?? 100]
    return value(String(exception.is_exception ? upper * 1.2 : Number(((lower + upper) / 2).toFixed(3))), exception)
  }
  // Photos are stored as a JSON string with a list of files. Like the text items below, they stay
  // normal whatever was requested.
  if (type === 'shot') {
    return value(JSON.stringify([
      { url: 'shot.png', full_url: getImageUrl('machines/gantry'), original_name: '现场.png', fileType: 'image', status: 'done' },
    ]))
  }
  return value(type === 'text_ipt' ? '无' : '')
}

/**
 * The steps depend on each other: plans, then tasks, then records, and spot check plans before
 * their records.
 */
export function seedInspections() {
  // Uses the same definitions as the field table, so the names in the values match its IDs.
  const { field } = seedFields()
  // At most the first two items of a sheet become abnormal, which leaves a believable record
  // instead of one where everything fails.
  const createValues = (contentId: number, isAbnormal: boolean) =>
    field.filter(({ module }) => module === getCheckSheetModule(contentId)).map((item, index) => createValue(item, isAbnormal && index < 2))

  // IDs are the index plus 1; the lookups below rely on it. The category reads `more` directly,
  // because the override of `type` is only applied at the end.
  const inspection_plan = planRows.map((
    { name, cycle, pastTasks, contentId, objectIds, responsibleUserId, note = '', more },
    index,
  ): StoredPlan => ({
    id: index + 1,
    enterprise_id: 1,
    name,
    type: DEVICE.v,
    category_id: more?.type === PRODUCT.v ? 5 : contentId === 3 ? 3 : 2,
    object_ids: objectIds,
    department_id: 6,
    resp_type: PEOPLE.v,
    resp_user_id: responsibleUserId,
    belong_team_id: [2, 4][index % 2],
    start_date: dateDaysAgo(pastTasks * cycle[0] + 5),
    end_date: dateDaysAgo(-300 - index * 10),
    cycle_name: cycle[1],
    plan_execute_times: '08:00~17:30',
    notice_cycle: 0,
    content: note,
    inspection_content_id: contentId,
    is_enable: 1,
    created_at: timeDaysAgo(430 - index * 20),
    del: 2,
    ...more,
  }))

  // Flattens the tasks of all plans before numbering them, so task IDs run across plans.
  const inspection_task = planRows.flatMap(({ cycle: [days], daysToNextTask, pastTasks }, index) => {
    // Read from the finished plan, not from the row, because `more` may have changed the hours or
    // disabled the plan.
    const { id: plan_id, plan_execute_times, is_enable } = inspection_plan[index]
    // Covers about the next 30 days: a weekly plan gets 5 more tasks, a quarterly one still gets
    // 1. Ended and disabled plans get none.
    const futureTasks = daysToNextTask < 0 || is_enable === 2 ? 0 : Math.ceil(30 / days)
    // `taskIndex` equal to `pastTasks` is the next task; smaller ones lie in the past. A weekly
    // plan due today with 12 past tasks starts 84 days ago.
    return Array.from({ length: pastTasks + futureTasks }, (_, taskIndex) =>
      formatDay(dayjs().add(daysToNextTask + (taskIndex - pastTasks) * days, 'day')))
      .flatMap(exec_date => plan_execute_times.split(',').map((hours) => {
        // '08:00~09:00,16:30~17:30' was split at the comma, so each part here yields one start and
        // one end.
        const [start_time, end_time] = hours.split('~')
        return { plan_id, exec_date, start_time, end_time }
      }))
  }).map((task, index): StoredTask => ({ id: index + 1, enterprise_id: 1, ...task, created_at: timeDaysAgo(30), del: 2 }))

  // Calculated once, so that all tasks are compared with the same day.
  const today = formatDay(dayjs())
  // Records are sorted by time before they get IDs, so ID 1 is the oldest. The hour is the start
  // hour plus the position of the object, which gives 08:20, 09:20 and 10:20 for three devices,
  // and the padding keeps the text sortable. Every 13th record, starting with the first, gets
  // abnormal values.
  const inspection_record = inspection_task
    .filter(({ exec_date }) => exec_date <= today)
    .flatMap(({ id, plan_id, exec_date, start_time }) => {
      // Works because plan IDs are positions plus 1.
      const plan = inspection_plan[plan_id - 1]
      // Some tasks were missed or are incomplete. Of today's tasks, only those in the morning have records, and only for
      // the last third of the devices or products.
      const isSkipped = (objectIndex: number) => exec_date === today
        ? start_time > '12' || objectIndex < plan.object_ids.length * 2 / 3
        : id % 11 === 6 || (id % 13 === 8 && !objectIndex)
      // Creates one record per device or product, not per task. For a plan with three devices,
      // only the third has a record today. On past days, a task with `id % 11 === 6` is missed
      // completely, while `id % 13 === 8` drops just the first device.
      return plan.object_ids.flatMap((objectId, objectIndex) => isSkipped(objectIndex)
        ? []
        : [{
            plan,
            objectId,
            inspection_task_id: id,
            created_at: formatPastTime(`${exec_date} ${String(Number.parseInt(start_time) + objectIndex).padStart(2, '0')}:20`),
          }])
    })
    .toSorted((a, b) => a.created_at.localeCompare(b.created_at))
    .map(({ plan, objectId, ...rest }, index): StoredCheck => ({
      ...rest,
      id: index + 1,
      enterprise_id: 1,
      type: plan.type,
      plan_id: plan.id,
      inspection_content_id: plan.inspection_content_id,
      device_id: plan.type === DEVICE.v ? objectId : null,
      single_id: plan.type === PRODUCT.v ? objectId : null,
      user_id: plan.resp_user_id,
      belong_team_id: plan.belong_team_id,
      fieldValueList: createValues(plan.inspection_content_id, index % 13 === 0),
      goods_record: index % 4 === 0
        ? [{ id: index + 1, stock_id: 342, number: 1, sale_price: 86 }, { id: index + 1001, stock_id: 351, number: 0.5, sale_price: 320 }]
        : [],
      del: 2,
    }))

  // Every third device or product has no plan for spot checks.
  const point_inspection_plan = Array.from({ length: 54 }, (_, index) =>
    index < 30 ? { type: DEVICE.v, object_id: index + 1 } : { type: PRODUCT.v, object_id: index - 29 })
    .filter(({ object_id }) => object_id % 3)
    .map((plan, index): StoredSpotCheckPlan => ({
      id: index + 1,
      enterprise_id: 1,
      ...plan,
      inspection_content_id: 5,
      belong_team_id: [2, 4][index % 2],
      del: 2,
    }))

  // Dates run from 60 days ago to yesterday, one record per day, so IDs are already in order of
  // time.
  const point_inspection_record = Array.from({ length: 60 }, (_, index): StoredCheck => {
    // There are 36 plans: 20 for devices and 16 for products. Steps of 7 share no factor with 36,
    // so all plans are visited before one repeats, and devices and products are mixed. Index 5
    // takes position 35 and index 6 takes position 6.
    const { id: plan_id, type, object_id, belong_team_id } = point_inspection_plan[index * 7 % point_inspection_plan.length]
    return {
      id: index + 1,
      enterprise_id: 1,
      type,
      plan_id,
      inspection_content_id: 5,
      device_id: type === DEVICE.v ? object_id : null,
      single_id: type === PRODUCT.v ? object_id : null,
      user_id: [6, 7, 8, 11][index % 4],
      belong_team_id,
      fieldValueList: createValues(5, index % 8 === 5),
      goods_record: [],
      created_at: timeDaysAgo(60 - index, '10:20'),
      del: 2,
    }
  })

  // The keys are table names in the store; only the categories are renamed here.
  return {
    inspection_plan,
    inspection_task,
    inspection_record,
    point_inspection_plan,
    point_inspection_record,
    inspection_plan_category: planCategory,
  }
}
