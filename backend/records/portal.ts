/*
 * Supplies what customers see about their products: requests and service history, work orders to
 * sign, complaints, request forms and saved contacts. `seedPortal` builds these tables with fixed
 * IDs that link them to each other, such as customer 1, product 1 and end user 55.
 * `createCraftSteps` stands apart from the tables and builds a product's production steps on each
 * call, so their times are relative to the moment of the call.
 */
import { service } from '../../src/enums/service'
import type { Bool, FileRecord, StoredRecord } from '../../src/types/common'
import type { CraftStep, SavedContact } from '../../src/types/portal'
import { timeDaysAgo } from '../core/time'
import { getImageUrl } from '../images/index'
import type { Surveyed } from './service'

/** A request that a customer has sent, or a work order in the service history of a product. */
export interface Feedback extends StoredRecord {
  code: string
  /**
   * The IDs of the products concerned. Seeded rows have exactly one.
   */
  single_ids: number[]
  goods_ids?: number[]
  customer_id?: number | null
  end_user_id?: number
  /** 1: work order, 2: request, 5: request with a form that the enterprise has designed */
  data_type: number
  /** See `NEW_DOOR_WORK_ORDER_STATE`. Not the ID of a form in the table `feedback_type`. */
  feedback_type?: number
  /** See `WORKORDER_TYPE` in src/enums/service.ts. */
  service_type?: number
  /** 1 pending, 2 in progress, 3 done */
  status: 1 | 2 | 3
  /**
   * Separate from `status`: the paused seed row still has status 2.
   */
  is_pause?: Bool
  linkman_name: string
  linkman_mobile: string
  address?: string
  full_address?: string
  content: string
  finish_content?: string
  attachment_list?: FileRecord[]
}

/** A work order from the service staff's own app. Customers sign it in this app. */
interface StoredWorkOrder extends StoredRecord, Surveyed {
  type_id: number
  status: number
  /**
   * Empty in the seeded work orders, including the one with the status `HANDLE_OVER`.
   */
  sign: string
  is_remote_sign: Bool
  finish_content: string
  off_price: number
  /**
   * The total after the deduction of `off_price`. In the seeded rows, goods for 10.5 plus service
   * for 20 minus 0.5 gives 30.
   */
  money: number
  content: string
  customer_id: number
  /**
   * `total_money` is `number` times `sale_price`. It is stored, not calculated on reading, so the
   * three values must be changed together.
   */
  goods_record: { goods_id: number, number: number, sale_price: number, total_money: number }[]
  service_record: { name: string, number: number, sale_price: number, total_money: number }[]
}

interface StoredComplaint extends StoredRecord {
  single_id: number
  customer_id: number
  linkman_name: string
  linkman_mobile: string
  content: string
  attachments?: FileRecord[]
  problem_analysis?: string
  /** 1 pending, 2 done */
  status: 1 | 2
}

const { WAIT_SIGN, HANDLE_OVER } = service.WORK_ORDER_STATUS

/**
 * Requests use these texts in turn, so the sixth request repeats the first one. The work orders
 * use the first text.
 */
const faults = [
  '主轴高速时异响，停机后重启仍有',
  '开机后屏幕无显示',
  '加工尺寸偏大 0.05 mm，多次对刀无效',
  '防护门开关失灵',
  '冷却液泄漏，地面有积水',
]

/**
 * Several workers share one string, separated by a comma.
 */
const crafts: [name: string, worker: string, inspector: string][] = [
  ['床身加工', '赵志强', '周敏'],
  ['主轴装配', '马文涛,罗永强', '周敏'],
  ['整机调试', '赵志强', '孙立新'],
]

/** Returns the production steps of a product. */
export function createCraftSteps(): CraftStep[] {
  // Steps end 6 days apart: 200, 194 and 188 days ago. Only the second step has pictures, in
  // `attachmentList`, while `attachment_list` is empty for all steps, and only the third has a
  // remark. This gives a view both filled and empty cases.
  return crafts.map(([pub_craft_name, report_user_names, quality_user_names], index) => ({
    pub_craft_name,
    report_user_names,
    quality_user_names,
    pub_craft_end_time: timeDaysAgo(200 - index * 6, '17:20'),
    remark: index === 2 ? '空载跑合 8 小时，精度合格' : '',
    attachment_list: [],
    attachmentList: index === 1
      ? [{ full_url: getImageUrl('machines/machiningCenter') }, { full_url: getImageUrl('machines/gantry') }]
      : [],
  }))
}

/**
 * One section of a request form. A `must_fill` of 1 makes it mandatory, 2 optional.
 */
type FormBlock = [type: string, label: string, must_fill: Bool]

/**
 * This array is shared by two forms, and `contactBlock` by all three, so changing one in place
 * would affect each form that contains it.
 */
const productBlock: FormBlock = ['single', '报修产品', 1]
const contactBlock: FormBlock = ['linkman', '联系信息', 1]

export function seedPortal() {
  // The index thresholds belong together. Indexes 0 to 41 are done and have a `finish_content`, 42
  // and 43 are in progress with 42 paused, and 44 is pending. Indexes 38 to 44 belong to products
  // 3 to 9, for example 38 % 12 + 1 = 3. Every third row is a work order, the others are requests.
  // Creation times run from 300 to 36 days ago, so higher IDs are newer.
  const feedback = Array.from({ length: 45 }, (_, index): Feedback => ({
    id: index + 1,
    enterprise_id: 1,
    code: `FK${String(index + 1).padStart(6, '0')}`,
    // Most requests are for the first product, so that its history has several pages.
    single_ids: [index < 38 ? 1 : index % 12 + 1],
    customer_id: 1,
    data_type: index % 3 ? 2 : 1,
    status: index < 42 ? 3 : index < 44 ? 2 : 1,
    is_pause: index === 42 ? 1 : 2,
    linkman_name: '张伟明',
    linkman_mobile: '13812340001',
    full_address: '江苏省苏州市工业园区星湖街 218 号',
    content: faults[index % faults.length],
    finish_content: index < 42 ? '更换磨损件并重新校准，试机正常' : '',
    created_at: timeDaysAgo(300 - index * 6),
    del: 2,
  }))
  const customer_complaints: StoredComplaint[] = [{
    id: 1,
    enterprise_id: 1,
    single_id: 1,
    customer_id: 1,
    linkman_name: '张伟明',
    linkman_mobile: '13812340001',
    content: '约好的时间没有人来，也没有电话通知。',
    attachments: [],
    problem_analysis: '派单遗漏，已向客户致歉并于次日上门。',
    status: 2,
    created_at: timeDaysAgo(40),
    del: 2,
  }]
  // Creates work orders 9 and 10, which differ only in ID and status: one waits for a signature,
  // the other is at `HANDLE_OVER`.
  const work_order: StoredWorkOrder[] = [WAIT_SIGN.v, HANDLE_OVER.v].map((status, index) => ({
    id: 9 + index,
    enterprise_id: 1,
    type_id: 3,
    status,
    sign: '',
    is_remote_sign: 1,
    finish_content: '更换主轴皮带与滤芯，试机半小时正常。',
    off_price: 0.5,
    money: 30,
    content: faults[0],
    customer_id: 1,
    goods_record: [{ goods_id: 31, number: 1, sale_price: 10.5, total_money: 10.5 }],
    service_record: [{ name: '上门检修', number: 2, sale_price: 10, total_money: 20 }],
    created_at: timeDaysAgo(2),
    del: 2,
  }))
  // The cast on `feedback_type` is needed because the inline block would otherwise be inferred as
  // a plain array of strings and numbers, not as a `FormBlock` tuple. Both saved contacts belong
  // to end user 55, the only row in `end_user`.
  return {
    feedback,
    work_order,
    customer_complaints,
    /** Request forms that the enterprises have designed. Customers select one by its name. */
    feedback_type: [
      { id: 1, enterprise_id: 1, name: '设备报修', form: [productBlock, contactBlock] },
      { id: 2, enterprise_id: 1, name: '安装调试', form: [['goods', '待安装商品', 1], contactBlock, ['single', '相关产品', 2]] },
      { id: 3, enterprise_id: 2, name: '售后服务', form: [productBlock, contactBlock] },
    ] as { id: number, enterprise_id: number, name: string, form: FormBlock[] }[],
    /** Contacts that customers have saved. */
    end_user_address: [
      { linkman_name: '张伟明', linkman_mobile: '13812340001', province_code: 320000, city_code: 320500, area_code: 320583, address: '长江北路 228 号', full_address: '江苏省 苏州市 昆山市 长江北路 228 号' },
      { linkman_name: '李秀英', linkman_mobile: '13812340002', province_code: 320000, city_code: 320500, area_code: 320583, address: '青阳支路 16 号二号厂房东门', full_address: '江苏省 苏州市 昆山市 青阳支路 16 号二号厂房东门' },
    ].map((contact, index): SavedContact & { id: number } => ({
      ...contact,
      id: index + 1,
      end_user_id: 55,
      is_accurate: 2,
      location: '',
    })),
    end_user: [{ id: 55, enterprise_id: 1, nickname: '张先生', avatar: '', mobile: '13812340001', subscribe: 2 as Bool }],
  }
}
