import { service } from '../../src/enums/service'
import type { Device } from '../../src/types/device'
import { guarded } from '../core/operation'
import type { Operation, Operations } from '../core/operation'
import { rejectRequest } from '../core/requestError'
import type { Context } from '../core/context'
import { crud, entity, writeLog } from '../core/entity'
import { nameOnly } from '../core/names'
import { matchesName } from '../core/query'
import { isInScope } from '../core/scope'
import { categoryPath, pathNames } from '../records/categories'
import type { QrCode } from '../records/devices'
import { getGoods } from './goods'
import { getUserSummary } from './people'

const getCategoryIds = (...path: Parameters<typeof categoryPath>) => categoryPath(...path).map(({ id }) => id)

/**
 * Whether the user may change the device. The permission can be limited to the user's own devices, or to those of the
 * user's teams.
 */
const canManage = (context: Context, { team_id, resp_user_id }: Device) => isInScope(context, 'device.manage', [resp_user_id], [team_id])

export const device = entity('device', {
  search: ['name', 'code', 'standard'],
  codePrefix: 'SB',
  describe: (row, { store }) => {
    const code = store.device_qr_code.find(({ device_id }) => device_id === row.id)
    const hasPlan = store.inspection_plan.some(({ type, object_ids }) =>
      type === service.MAINTENANCE_TYPE.MAINTENANCE.v && object_ids.includes(row.id))
    return {
      device_status: store.device_status.find(({ id }) => id === row.device_status_id),
      device_qr_code: code ? { code: code.code, code_url: `https://qr.example.test/#/d?qr_id=${code.qr_id}` } : null,
      has_bind: code ? 1 : 2,
      is_have_plan: hasPlan ? 1 : 2,
      category_path_ids: getCategoryIds(store.device_type, row.category_id),
      category_path_names: pathNames(store.device_type, row.category_id),
      workshop_path_ids: getCategoryIds(store.category_workshop, row.workshop_id),
      workshop_path_names: pathNames(store.category_workshop, row.workshop_id),
      produce_line: nameOnly(store.craft_produce_line.find(({ id }) => id === row.produce_line_id)),
      team: nameOnly(store.team.find(({ id }) => id === row.team_id)),
      resp_user: row.resp_user_id ? { ...getUserSummary(store, row.resp_user_id), team_id: row.team_id } : null,
    }
  },
  detail: (row, context) => ({
    editAccessible: canManage(context, row),
    delAccessible: canManage(context, row),
    material_list: row.material_list?.map((line) => {
      const goods = getGoods(context.store, line.goods_id)
      return { ...line, goods, stock_total_num: goods?.stock_total_num }
    }),
  }),
  filter: (row, { duty_name, qr_code }) => matchesName(row.resp_user?.real_name, duty_name)
    && (!qr_code || String(row.device_qr_code?.code ?? '').includes(String(qr_code).trim())),
  toStored: (values, _, stored) => ({ ...(!stored && { avatars: [], material_list: [] }), ...values }),
})

function guardedByScope(operation: Operation): Operation {
  return context => canManage(context, device.find(context) as Device) ? operation(context) : rejectRequest('您没有管理此设备的权限')
}

/** Creates the operation that binds a device to the QR code that `findCode` returns. */
function createBinding(findCode: (codes: QrCode[], context: Context) => QrCode | undefined): Operation {
  return (context) => {
    const { id } = device.find(context, context.params.device_id)
    const { device_qr_code: codes } = context.store
    const code = findCode(codes.filter(({ enterprise_id }) => enterprise_id === context.enterpriseId), context)
      ?? rejectRequest('二维码不存在')
    if (code.device_id)
      rejectRequest('该二维码已绑定其他设备')
    if (codes.some(({ device_id }) => device_id === id))
      rejectRequest('该设备已绑定二维码，请先解除绑定')
    code.device_id = id
    writeLog(context, 'device', id, '绑定二维码', String(code.code))
    return {}
  }
}

/** Returns the enterprise's QR code with the ID that was scanned. */
export function findQrCode({ store, enterpriseId }: Context, qr_id: unknown) {
  return store.device_qr_code.find(code => code.enterprise_id === enterpriseId && code.qr_id === qr_id)
}

export const operations: Operations = {
  ...crud('/device', device),
  '/device/add': guarded('device.manage', device.add),
  '/device/edit': guardedByScope(device.edit),
  '/device/del': guardedByScope(device.del),
  '/device/edit_status': (context) => {
    const row = device.find(context)
    row.device_status_id = Number(context.params.device_status_id)
    writeLog(context, 'device', row.id, '切换状态')
    return {}
  },

  '/device/bind_code': createBinding((codes, { params }) => codes.find(({ code }) => code === Number(params.qr_code))),
  '/device/bind_qr_by_id': createBinding((codes, { params }) => codes.find(({ qr_id }) => qr_id === params.qr_id)),
  '/device/random_bind_code': createBinding(codes => codes.find(({ device_id }) => !device_id)),
  '/device/untie_code': (context) => {
    const { id } = device.find(context)
    const code = context.store.device_qr_code.find(({ device_id }) => device_id === id) ?? rejectRequest('该设备没有绑定二维码')
    code.device_id = null
    return {}
  },
  '/device/page_detail': (context) => {
    const id = findQrCode(context, context.params.qr_id)?.device_id ?? rejectRequest('当前二维码未绑定设备')
    return { data: device.toResponse(context, device.find(context, id)) }
  },
  '/device_qr_code/qr_code_verify': context => findQrCode(context, context.params.id) ? {} : rejectRequest('当前二维码不属于你的企业'),
  '/device/get_id_by_qr_id': context => ({
    data: findQrCode(context, context.params.qr_id)?.device_id ?? rejectRequest('当前二维码未绑定设备'),
  }),
}
