import type { Answers } from '../core/answer'
import { refuse } from '../core/answer'
import { crud, entity } from '../core/entity'
import { single } from './goods'
import { categoryPath, pathNames } from '../records/categories'
import { personName } from './people'

const ids = (...path: Parameters<typeof categoryPath>) => categoryPath(...path).map(({ id }) => id)

export const device = entity('device', {
  search: ['name', 'code', 'standard'],
  codePrefix: 'SB',
  describe: (row, { store }) => ({
    device_status: store.device_status.find(({ id }) => id === row.device_status_id),
    device_qr_code: row.qr_id ? { code: row.qr_id, code_url: `https://qr.example.test/#/d?i=${row.qr_id}` } : null,
    has_bind: row.qr_id ? 1 : 2,
    category_path_ids: ids(store.device_type, row.category_id),
    category_path_names: pathNames(store.device_type, row.category_id),
    workshop_path_ids: ids(store.category_workshop, row.workshop_id),
    workshop_path_names: pathNames(store.category_workshop, row.workshop_id),
    produce_line: store.craft_produce_line.find(({ id }) => id === row.produce_line_id),
    team: store.team.find(({ id }) => id === row.team_id),
    resp_user: row.resp_user_id ? { ...personName(store, row.resp_user_id), team_id: row.team_id } : null,
    editAccessible: true,
    delAccessible: true,
  }),
})

export const answers: Answers = {
  ...crud('/device', device),
  '/inspection_task/scan_device': (context) => {
    const { type, qr_id } = context.params
    const found = type === 's'
      ? { single: single.all(context).find(row => row.qr_id === qr_id) }
      : { device: device.all(context).find(row => row.qr_id === qr_id) }
    return Object.values(found)[0] ? { data: { ...found, today_task: [], task_list: [] } } : refuse('二维码未绑定')
  },
}
