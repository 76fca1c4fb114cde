import { display } from '../../src/enums/display'
import { service } from '../../src/enums/service'
import type { ServiceRequest } from '../../src/types/portal'
import type { Operation, Operations } from '../core/operation'
import { rejectRequest } from '../core/requestError'
import { Context } from '../core/context'
import { getFieldDefinitions } from '../core/extensionFields'
import { paginate } from '../core/query'
import { pathNames } from '../records/categories'
import { settingsOf } from '../records/enterprise'
import { createCraftSteps } from '../records/portal'
import type { Feedback } from '../records/portal'
import { completeAddress } from './contacts'
import { getGoods, goods, single } from './goods'
import { knowledge } from './information'
import { getUserSummary } from './people'

/** Returns the context for the enterprise of scanned products or goods, because customers aren't signed in. */
const withEnterprise = ({ store, path, params }: Context, enterprise_id: unknown) => new Context(store, path, { ...params, enterprise_id })

function findScannedProduct(context: Context) {
  const { store, params: { qr_id, single_id, enterprise_id, code } } = context
  const product = store.single.find(row => row.del !== 1 && (qr_id
    ? row.qr_id === qr_id
    : single_id ? row.id === Number(single_id) : row.code === code && row.enterprise_id === Number(enterprise_id)))
  return product ?? rejectRequest('没有找到产品信息')
}

const getScannedProduct: Operation = (context) => {
  const { store } = context
  const row = findScannedProduct(context)
  const enterpriseContext = withEnterprise(context, row.enterprise_id)
  const { id, name } = enterpriseContext.enterprise
  return {
    data: {
      single: {
        ...single.toResponse(enterpriseContext, row),
        enterprise: { id, name },
        category_path_names: pathNames(store.goods_category, getGoods(store, row.goods_id)?.category_id),
        traceability_code: { code: `ZS${row.code}` },
        guarantee_date: row.in_guarantee === 1 ? '2027-06-30' : '2025-12-31',
        create_user: getUserSummary(store, 1),
        resp_user: { ...getUserSummary(store, 2), mobile: store.user[1].mobile },
        profile: '<p>开机前请确认气压不低于 0.5 MPa，每班清洁导轨。</p>',
      },
      language_data: Object.fromEntries(store.term
        .filter(term => term.enterprise_id === row.enterprise_id)
        .map(({ name, value }) => [name, value])),
      linkman_list: store.linkman.filter(({ customer_id, del }) => del !== 1 && customer_id === row.customer_id),
      address_list: store.address.filter(({ customer_id, del }) => del !== 1 && customer_id === row.customer_id),
      traceability_craft_list: createCraftSteps(),
      produce_craft_list: [],
      ...settingsOf(store, row.enterprise_id!).single,
      fieldList: getFieldDefinitions(enterpriseContext, 'feedback'),
    },
  }
}

export const requestSource = '客户扫码'

const { BLUE, ORANGE, GREEN } = display.TAG_COLOR
/** Name and tag color of a service request, by status. */
const statusDisplay = { 1: ['待受理', BLUE.v], 2: ['处理中', ORANGE.v], 3: ['已完成', GREEN.v] } as const

const listRequests: Operation = (context) => {
  const { store, params } = context
  const { id } = findScannedProduct(context)
  const rows = store.feedback
    .filter(({ single_ids, del }) => del !== 1 && single_ids.includes(id))
    .reverse()
    .map(({ status, ...row }): ServiceRequest => ({
      ...row,
      status_name: statusDisplay[status][0],
      status_tag_class: statusDisplay[status][1],
      handler_avatar: status === 1 ? [] : [store.user[2].avatar ?? '', store.user[3].avatar ?? ''],
      source_name: requestSource,
      fault_list: [],
    }))
  const orders = store.flow_order.filter(({ single_id }) => single_id === id).map(({ id, code, content, created_at }): ServiceRequest => (
    { id, code, content, created_at, data_type: 4, status_name: '处理中', status_tag_class: ORANGE.v, source_name: '客服建单' }
  ))
  return paginate([...orders, ...rows].sort((a, b) => b.created_at!.localeCompare(a.created_at!)), params)
}

/** Stores a service request with its full address, and returns its ID. */
function storeRequest({ store, enterpriseId, params, now }: Context, kind: Pick<Feedback, 'data_type' | 'feedback_type'>) {
  const { token, sign, timestamp, channel, content = '', ...values } = params
  const { linkman_name, linkman_mobile, province_code, city_code, area_code, address } = values
  const single_ids = [params.single_ids ?? []].flat().map(Number)
  if (single_ids.some(id => store.single.find(row => row.id === id)?.enterprise_id !== enterpriseId))
    rejectRequest('产品不属于该企业')
  const id = Math.max(0, ...store.feedback.map(({ id }) => id)) + 1
  const { full_address } = completeAddress({ province_code, city_code, area_code, address })
  store.feedback.push({
    ...values,
    id,
    enterprise_id: enterpriseId,
    code: `FK${String(id).padStart(6, '0')}`,
    single_ids,
    ...kind,
    status: 1,
    linkman_name,
    linkman_mobile,
    content,
    full_address,
    created_at: now(),
    del: 2,
  })
  return id
}

const addFeedback: Operation = (context) => {
  const { store, params: { content, linkman_name, linkman_mobile, service_type, end_user_id } } = context
  if (!content || !linkman_name || !linkman_mobile)
    rejectRequest('请填写故障描述和联系人')
  return { data: {
    id: storeRequest(context, { data_type: 2 }),
    service_type: Number(service_type) || service.WORKORDER_TYPE.STANDARD.v,
    end_user: store.end_user.find(({ id }) => id === Number(end_user_id)) ?? null,
  } }
}

/** Stores a request with a form that the enterprise has designed. */
const addCustomForm: Operation = context => ({
  data: { id: storeRequest(context, { data_type: 5, feedback_type: service.NEW_DOOR_WORK_ORDER_STATE.NEW_PORTAL_FEED_BACK.v }) },
})

/** Returns the items of a request form that the enterprise has designed. */
const getCustomForm: Operation = (context) => {
  const type = context.store.feedback_type.find(({ id, enterprise_id }) =>
    id === Number(context.params.new_feedback_type_id) && enterprise_id === context.enterpriseId)
  const { form } = type ?? rejectRequest('反馈类型不存在')
  const blocks = form.map(([type, label, must_fill]) => ({ type, label, must_fill }))
  return {
    data: [...blocks, ...getFieldDefinitions(context, 'new_feedback'), ...getFieldDefinitions(context, 'feedback')]
      .map((item, index) => ({ ...item, order_number: index + 1 })),
  }
}

/** Returns the saved contacts of a customer. The first one is the default. */
function getContacts({ store, params }: Context) {
  return store.end_user_address.filter(({ end_user_id }) => end_user_id === Number(params.end_user_id))
}

function getContact(context: Context) {
  return getContacts(context).find(({ id }) => id === Number(context.params.id)) ?? rejectRequest('联系信息不存在')
}

function readContact({ params }: Context) {
  const { linkman_name, linkman_mobile, province_code, city_code, area_code, address, is_accurate, location } = params
  return { linkman_name, linkman_mobile, ...completeAddress({ province_code, city_code, area_code, address, is_accurate, location }) }
}

const getFinishedOrder: Operation = ({ store, params }) => {
  const { goods_record, service_record, ...order } = store.work_order.find(({ id }) => id === Number(params.id))
    ?? rejectRequest('工单不存在')
  const customer = store.customer.find(({ id }) => id === order.customer_id)
  const contact = store.linkman.find(({ customer_id }) => customer_id === order.customer_id)
  const address = store.address.find(({ customer_id }) => customer_id === order.customer_id)
  const product = store.single.find(({ customer_id }) => customer_id === order.customer_id)
  return {
    data: {
      order: {
        ...order,
        customer: customer && { name: customer.name },
        linkman_mobile: contact?.mobile,
        full_address: address?.full_address,
        attachments: [],
        work_relation_list: product
          ? [{
              goods: getGoods(store, product.goods_id),
              in_guarantee: product.in_guarantee,
              single: { code: product.code, avatars: product.avatars },
            }]
          : [],
      },
      field_value_list: [{ field_name: 'e___900', the_value: '主轴轴承需在三个月内更换，费用另计' }],
      goods_record: goods_record.map(line => ({
        ...line,
        goods: getGoods(store, line.goods_id),
        goods_name: getGoods(store, line.goods_id)?.name,
        out_ware_name: '苏州总仓',
      })),
      service_record: service_record.map(({ name, ...line }) => ({ ...line, service: { name } })),
    },
  }
}

/** The only type of work order that can have charges. */
const chargedType = 3
const chargeFields = ['goods_list', 'service_list', 'off_price']
const finishForm = [
  ['finish_content', '处理结果'],
  ['e___900', '遗留问题'],
  ['goods_list', '备件'],
  ['service_list', '服务项目'],
  ['off_price', '折扣'],
  ['customer_sign', '客户签字'],
]

const findArticles = (context: Context) => knowledge.getAll(context).filter(({ title }) => title.includes(context.params.title ?? ''))

export const publicOperations: Operations = {
  '/single/mini_single_feedback_data': getScannedProduct,
  '/single/feedback_history': listRequests,
  '/single/mini_find_code_by_qr_id': ({ store, enterpriseId, params: { qr_id } }) => ({
    data: store.single.find(row => row.del !== 1 && row.enterprise_id === enterpriseId && row.qr_id === qr_id)?.code
      ?? rejectRequest('没有找到产品信息'),
  }),
  '/single/mini_find_single_by_code': context => ({ data: single.toResponse(context, findScannedProduct(context)) }),
  '/new_feedback/get_create_form_config': getCustomForm,
  '/new_feedback/add_single_without_login': addCustomForm,
  '/new_feedback/add_portal_without_login': addCustomForm,
  '/feedback/customer_add': addFeedback,
  '/feedback/field': context => ({ data: getFieldDefinitions(context, 'feedback') }),
  '/dropdown/new_feedback_type': ({ store, enterpriseId }) => ({
    data: store.feedback_type.filter(({ enterprise_id }) => enterprise_id === enterpriseId).map(({ id, name }) => ({ id, name })),
  }),
  '/enterprise/not_login_detail': ({ enterprise: { id, name, enable_new_work_order } }) => ({ data: { id, name, enable_new_work_order } }),

  '/end_user/find_by_wechat_code': ({ store, params: { nickname, avatar } }) => {
    // Only WeChat can resolve its codes. The local backend uses this customer for all of them.
    const user = Object.assign(store.end_user[0], nickname && { nickname }, avatar && { avatar })
    return { data: user }
  },

  '/end_user_address/list': context => paginate(getContacts(context), context.params),
  '/end_user_address/default': context => ({ data: getContacts(context)[0] ?? [] }),
  '/end_user_address/add': (context) => {
    const { end_user_address } = context.store
    const id = Math.max(0, ...end_user_address.map(row => row.id)) + 1
    end_user_address.push(
      { ...readContact(context), id, end_user_id: Number(context.params.end_user_id) } as typeof end_user_address[number],
    )
    return { data: { id } }
  },
  '/end_user_address/edit': (context) => {
    Object.assign(getContact(context), readContact(context))
    return {}
  },
  '/end_user_address/del': (context) => {
    const { end_user_address } = context.store
    end_user_address.splice(end_user_address.indexOf(getContact(context)), 1)
    return {}
  },

  '/single/work_order_finish_detail': getFinishedOrder,
  '/single/new_work_order_finish_detail': getFinishedOrder,
  '/work_order_type/get_form_config': ({ params }) => ({
    data: finishForm.map(([name, label]) => ({
      name,
      label,
      is_enable: Number(params.id) === chargedType || !chargeFields.includes(name) ? 1 : 2,
      must_fill: name === 'customer_sign' ? 1 : 2,
    })),
  }),
  '/single/work_order_remote_sign': ({ store, params }) => {
    const order = store.work_order.find(({ id }) => id === Number(params.work_order_id)) ?? rejectRequest('工单不存在')
    if (order.status !== service.WORK_ORDER_STATUS.WAIT_SIGN.v)
      rejectRequest('工单已签字')
    Object.assign(order, { sign: params.customer_sign, status: service.WORK_ORDER_STATUS.HANDLE_OVER.v })
    return {}
  },

  '/knowledge/public/list': context => paginate(findArticles(context), context.params),
  '/knowledge/public/detail': ({ store, params }) => ({
    data: store.knowledge.find(({ id, del }) => del !== 1 && id === Number(params.id)) ?? rejectRequest('问题不存在'),
  }),

  '/customer_complaints/customer_complaints_list': ({ store, enterpriseId, params }) => paginate(
    store.customer_complaints
      .filter(row => row.enterprise_id === enterpriseId && row.single_id === Number(params.single_id))
      .reverse()
      .map(({ status, ...row }) => {
        const product = store.single.find(({ id }) => id === row.single_id)
        return {
          ...row,
          single: product && { code: product.code, goods: getGoods(store, product.goods_id) },
          customer: store.customer.find(({ id }) => id === row.customer_id),
          status_name: status === 1 ? '待处理' : '已处理',
          status_tag_class: status === 1 ? ORANGE.v : GREEN.v,
        }
      }),
    params,
  ),
  '/customer_complaints/add_customer_complaints': ({ store, enterpriseId, params, now }) => {
    const { single_id, customer_id, linkman_name, linkman_mobile, content, attachments = [] } = params
    const id = store.customer_complaints.length + 1
    store.customer_complaints.push({
      id,
      enterprise_id: enterpriseId,
      single_id: Number(single_id),
      customer_id: Number(customer_id),
      linkman_name,
      linkman_mobile,
      content,
      attachments,
      status: 1,
      created_at: now(),
      del: 2,
    })
    return { data: { id } }
  },

  '/goods/mini_goods_data': (context) => {
    const row = context.store.goods.find(({ id }) => `G${id}` === context.params.id) ?? rejectRequest('没有找到商品信息')
    const enterpriseContext = withEnterprise(context, row.enterprise_id)
    return {
      data: {
        goods: {
          ...goods.toResponse(enterpriseContext, row),
          supplier_relation_list: [{ is_default: 1, supplier: { name: context.store.supplier[0].name } }],
        },
        language_data: {},
      },
    }
  },
  '/traceability_code/traceability_detail_and_goods_by_code': ({ store, enterpriseId, params: { code } }) => {
    const product = store.single.find(row => row.enterprise_id === enterpriseId && `ZS${row.code}` === code)
    return { data: product
      ? { goods: getGoods(store, product.goods_id), produce_bill: { code: store.produce_bill[0].code }, pub_craft_list: createCraftSteps() }
      : {} }
  },
}
