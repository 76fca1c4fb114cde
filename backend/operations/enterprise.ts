import type { Operations } from '../core/operation'
import { rejectRequest } from '../core/requestError'
import { timeHoursAgo } from '../core/time'
import { settingsOf } from '../records/enterprise'
import { findNearestPlace } from '../records/regions'

const ignoreRequest = () => ({})

export const publicOperations: Operations = {
  '/enterprise/get_mini_app_setting': () => ({ data: {} }),
  // "1" means that there is no key, so the app doesn't use this map service.
  '/enterprise/get_tencent_map_key': () => ({ data: '1' }),
  '/language_packs/get_by_enterprise': ({ store, enterpriseId }) => ({
    data: store.term.filter(({ enterprise_id }) => enterprise_id === enterpriseId).map(({ name, value }) => ({ name, value })),
  }),
  '/enterprise_config/get_by_module': ({ store, enterpriseId, params: { module } }) => ({
    data: { [module]: settingsOf(store, enterpriseId)[module] ?? null },
  }),
  '/enterprise_config/batch_get_by_module': ({ store, enterpriseId, params: { module_name_array = [] } }) => ({
    data: Object.fromEntries(module_name_array.map((module: string) => [module, settingsOf(store, enterpriseId)[module] ?? null])),
  }),
  '/enterprise/location2address_by_miniapp': ({ params }) => {
    const { code, name, path: [province, city, county] } = findNearestPlace(String(params.location))
    return {
      data: {
        nation: '中国',
        province: province.name,
        city: city.name,
        county: county?.name ?? '',
        recommend: name,
        adcode: String(code),
        address: [province, city, county].map(region => region?.name ?? '').join('') + name,
      },
    }
  },
  '/field/get_express_trace': ({ params: { express_number } }) => ({
    data: {
      com: '顺丰速运',
      comid: 'shunfeng',
      number: express_number,
      traces: [
        '快件已揽收，客服热线4001118888',
        '快件到达苏州转运中心',
        '快件正在派送中，派送员陈师傅，电话13812345678，网点电话0512-68881234，请保持电话畅通',
        '快件已签收，签收人：前台',
      ].map((desc, index) => ({ time: timeHoursAgo(30 - index * 9), desc })),
    },
  }),
  '/log/append_mini_log': ({ store, params }) => {
    store.client_log.push(params.breadcrumb)
    return {}
  },
  '/exception/log': ({ store, params, print }) => {
    store.client_log.push(`${params.url} ${params.params}`)
    print(`Error report from the app: ${params.url}`)
    return {}
  },
  '/orv_app_version/get_latest_versions': () => rejectRequest('已是最新版本', '007'),
}

export const operations: Operations = {
  '/enterprise/detail': ({ enterprise }) => ({ data: enterprise }),
  '/enterprise_config/batch_save_by_module': ({ store, enterpriseId, params }) => {
    Object.assign(settingsOf(store, enterpriseId), JSON.parse(params.data))
    return {}
  },
  '/versions/now_push_versions': () => ({ data: { v: null } }),
  '/upgrade/version_check': () => ({ data: { version: '8.10.12.2' } }),
  '/user/read_version': ignoreRequest,
}
