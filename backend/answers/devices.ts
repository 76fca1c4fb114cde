/*
 * Answers requests about devices and the QR codes attached to them. The link between the two is
 * stored only on the code, as its `device_id`, so showing a device means searching the codes,
 * while binding and untying write to the code and leave the device row alone. Adding, editing and
 * deleting pass a check of the `device.manage` permission first. Scanned codes are looked up
 * within the user's enterprise before they lead to a device.
 */
import type { Device } from '../../src/types/device'
import { guardAll } from '../core/answer'
import type { Answer, Answers } from '../core/answer'
import { refuse } from '../core/refusal'
import type { Context } from '../core/context'
import { crud, entity, writeLog } from '../core/entity'
import { isNamed } from '../core/query'
import { covers } from '../core/scope'
import { categoryPath, pathNames } from '../records/categories'
import type { QrCode } from '../records/devices'
import { goodsOf } from './goods'
import { personName } from './people'

const ids = (...path: Parameters<typeof categoryPath>) => categoryPath(...path).map(({ id }) => id)

/**
 * Whether the user may change the device. The scope of the permission is all devices, those of the user's teams, or the
 * user's own.
 */
const mayManage = (context: Context, { team_id, resp_user_id }: Device) => covers(context, 'device.manage', [resp_user_id], [team_id])

export const device = entity('device', {
  search: ['name', 'code', 'standard'],
  codePrefix: 'SB',
  // Flags use 1 for yes and 2 for no. Only plans of type 1 count for `is_have_plan`. The `team_id`
  // inside `resp_user` is the team of the device, not one read from the user.
  describe: (row, { store }) => {
    const code = store.device_qr_code.find(({ device_id }) => device_id === row.id)
    return {
      device_status: store.device_status.find(({ id }) => id === row.device_status_id),
      device_qr_code: code ? { code: code.code, code_url: `https://qr.example.test/#/d?qr_id=${code.qr_id}` } : null,
      has_bind: code ? 1 : 2,
      is_have_plan: store.inspection_plan.some(({ type, object_ids }) => type === 1 && object_ids.includes(row.id)) ? 1 : 2,
      category_path_ids: ids(store.device_type, row.category_id),
      category_path_names: pathNames(store.device_type, row.category_id),
      workshop_path_ids: ids(store.category_workshop, row.workshop_id),
      workshop_path_names: pathNames(store.category_workshop, row.workshop_id),
      produce_line: store.craft_produce_line.find(({ id }) => id === row.produce_line_id),
      team: store.team.find(({ id }) => id === row.team_id),
      resp_user: row.resp_user_id ? { ...personName(store, row.resp_user_id), team_id: row.team_id } : null,
    }
  },
  detail: (row, context) => ({
    editAccessible: mayManage(context, row),
    delAccessible: mayManage(context, row),
    material_list: row.material_list?.map((line) => {
      // The goods may be missing, in which case the line is still returned, with an undefined
      // stock number.
      const goods = goodsOf(context.store, line.goods_id)
      return { ...line, goods, stock_total_num: goods?.stock_total_num }
    }),
  }),
  // Part of a code is enough: '12' finds the device with code 3125. Blanks around the search text
  // are ignored, and a device without a code does not match a non-empty text.
  filter: (row, { duty_name, qr_code }) => isNamed(row.resp_user?.real_name, duty_name)
    && (!qr_code || String(row.device_qr_code?.code ?? '').includes(String(qr_code).trim())),
  // The empty lists are given only to a new device, so an edit that leaves them out does not wipe
  // what is stored.
  save: (values, _, before) => ({ ...(!before && { avatars: [], material_list: [] }), ...values }),
})

/**
 * The device is loaded first because the permission depends on its team and its responsible user,
 * not just on the caller.
 */
const guarded = (change: Answer): Answer => context => mayManage(context, device.find(context) as Device) ? change(context) : refuse('您没有管理此设备的权限')

/** Creates the operation that binds a device to the QR code that `choose` returns. */
function bind(choose: (codes: QrCode[], context: Context) => QrCode | undefined): Answer {
  return (context) => {
    const { id } = device.find(context, context.params.device_id)
    const { device_qr_code: codes } = context.store
    // `choose` sees only the codes of the caller's enterprise, so a code of another one is
    // reported as not existing.
    const code = choose(codes.filter(({ enterprise_id }) => enterprise_id === context.enterpriseId), context) ?? refuse('二维码不存在')
    // The steps below rely on `refuse` not returning; otherwise the assignment would take the code
    // away from its present device.
    if (code.device_id)
      refuse('该二维码已绑定其他设备')
    // Keeps the relation one to one from the device's side. Without it, `describe` would show only
    // the first of two codes.
    if (codes.some(({ device_id }) => device_id === id))
      refuse('该设备已绑定二维码，请先解除绑定')
    code.device_id = id
    writeLog(context, 'device', id, '绑定二维码', String(code.code))
    return {}
  }
}

/** Returns the enterprise's QR code with the ID that was scanned. */
export function codeOf({ store, enterpriseId }: Context, qr_id: unknown) {
  // Both the enterprise and the ID must match, and the ID is compared without conversion, so a
  // number does not match a text.
  return store.device_qr_code.find(code => code.enterprise_id === enterpriseId && code.qr_id === qr_id)
}

/**
 * Order matters here: the entries with a permission check follow the `crud` spread and therefore
 * win for the same paths.
 */
export const answers: Answers = {
  ...crud('/device', device),
  ...guardAll('device.manage', { '/device/add': device.add }),
  '/device/edit': guarded(device.edit),
  '/device/del': guarded(device.del),
  '/device/edit_status': (context) => {
    const row = device.find(context)
    row.device_status_id = Number(context.params.device_status_id)
    writeLog(context, 'device', row.id, '切换状态')
    return {}
  },

  '/device/bind_code': bind((codes, { params }) => codes.find(({ code }) => code === Number(params.qr_code))),
  '/device/bind_qr_by_id': bind((codes, { params }) => codes.find(({ qr_id }) => qr_id === params.qr_id)),
  '/device/random_bind_code': bind(codes => codes.find(({ device_id }) => !device_id)),
  '/device/untie_code': (context) => {
    const { id } = device.find(context)
    const code = context.store.device_qr_code.find(({ device_id }) => device_id === id) ?? refuse('该设备没有绑定二维码')
    // With null the code is free again, and `random_bind_code` can hand it out to another device.
    code.device_id = null
    return {}
  },
  '/device/page_detail': (context) => {
    // An unknown code and a code without a device end in the same refusal, since both leave the ID
    // empty.
    const id = codeOf(context, context.params.qr_id)?.device_id ?? refuse('当前二维码未绑定设备')
    return { data: device.show(context, device.find(context, id)) }
  },
  '/device_qr_code/qr_code_verify': context => codeOf(context, context.params.id) ? {} : refuse('当前二维码不属于你的企业'),
  '/device/get_id_by_qr_id': context => ({ data: codeOf(context, context.params.qr_id)?.device_id ?? refuse('当前二维码未绑定设备') }),
}
