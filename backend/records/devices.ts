/*
 * Creates the devices, their QR codes, and the lists that devices refer to by ID: statuses,
 * categories, workshops and production lines. `seedDevices` goes through `deviceKinds` three times
 * to get 30 devices, changes a few of them by index, and then assigns the codes. The IDs in
 * `deviceKinds` have to exist in the trees and lists returned at the end.
 */
import type { CategoryNode, NamedOption } from '../../src/types/common'
import type { Device, MaterialLine } from '../../src/types/device'
import { dateDaysAgo, timeDaysAgo } from '../core/time'
import { getImageUrl } from '../images/index'
import { categoryNode } from './categories'
import { createTextValue } from './fields'

/** A printed QR code. `code` is the number below it, `qr_id` is the ID that a scan returns. */
export interface QrCode { id: number, enterprise_id: number, code: number, qr_id: string, device_id: number | null }

/**
 * Category and workshop IDs are those of the lowest level in the trees, not of groups such as 10
 * or buildings such as 1. The order matters, because devices are changed by index later and repair
 * orders describe faults of certain device IDs.
 */
const deviceKinds: [name: string, model: string, categoryId: number, workshopId: number, lineId: number | null, icon: string][] = [
  ['数控车床', 'CK6150', 11, 2, 1, 'horizontalMachine'],
  ['立式加工中心', 'VMC-850', 12, 2, 1, 'machiningCenter'],
  ['平面磨床', 'M7130', 13, 2, 1, 'station'],
  ['折弯机', '125T/3200', 21, 3, 2, 'press'],
  ['激光切割机', 'F3015', 21, 3, 2, 'laser'],
  ['焊接机器人', 'AR-1440', 22, 3, 2, 'robot'],
  ['喷涂线', 'PT-60', 31, 4, null, 'line'],
  ['螺杆空压机', '37kW', 32, 5, null, 'tank'],
  ['桥式起重机', '10T', 33, 4, 3, 'gantry'],
  ['三坐标测量机', 'CMM-8106', 34, 6, null, 'gantry'],
]

/** Materials of which a device consists: goods ID, quantity, remark. */
const materials: MaterialLine[] = [[13, 1, '主轴单元'], [14, 3, ''], [15, 6, ''], [19, 3, 'X、Y、Z 轴'], [23, 8, ''], [31, 2.5, '按米裁切']]
  .map(([goods_id, num, remark]) => ({ goods_id: Number(goods_id), num: Number(num), remark: String(remark) }))

export function seedDevices() {
  const device: Device[] = Array.from({ length: 30 }, (_, index) => {
    const [name, standard, category_id, workshop_id, produce_line_id, icon] = deviceKinds[index % deviceKinds.length]
    // Counts devices of the same kind: index 25 is the sixth kind in the third round, so its name
    // starts with 3.
    const number = Math.floor(index / deviceKinds.length) + 1
    // Of three successive devices, the first has all six materials, the second lacks the spindle
    // unit and the third has none. `slice` copies the list but not its lines, so devices share the
    // line objects.
    return {
      id: index + 1,
      enterprise_id: 1,
      code: `SB${String(index + 1).padStart(4, '0')}`,
      name: `${number} 号${name}`,
      standard,
      avatars: [getImageUrl(`machines/${icon}`)],
      device_status_id: [1, 1, 1, 2, 1, 3, 1, 4][index % 8],
      category_id,
      workshop_id,
      produce_line_id,
      team_id: [2, 4][index % 2],
      resp_user_id: [6, 11, 7][index % 3],
      is_enable: index === 23 ? 2 : 1,
      material_list: index % 3 === 2 ? [] : materials.slice(index % 3),
      created_at: timeDaysAgo(400 - index * 11, '08:50'),
      fieldValueList: [createTextValue(11, dateDaysAgo(1200 - index * 30)), createTextValue(12, 5 + index % 8 * 4)],
      del: 2,
    }
  })

  // To test the layout: a long name, no image, and several images.
  device[25].name = '3 号焊接机器人（底盘横梁与前后防撞梁合焊工位）'
  device[26].avatars = []
  // Each device has its own `avatars` array, so this adds images to device 30 only.
  device[29].avatars.push(getImageUrl('machines/machiningCenter'), getImageUrl('machines/station'))

  // Every sixth device has no QR code, and some codes aren't used yet.
  const qrCodes = Array.from({ length: 50 }, (_, index): QrCode => {
    const code = 1000 + index
    // The code at index 0 is 1000 and belongs to device 1. Devices 6, 12, 18, 24 and 30 have none,
    // and the codes from index 30 on are unassigned, which leaves 25 of 50 in use.
    return {
      id: index + 1,
      enterprise_id: 1,
      code,
      qr_id: `D${code}`,
      device_id: index < device.length && index % 6 !== 5 ? index + 1 : null,
    }
  })
  // Enterprise 2 has one assigned and one unassigned code. Their IDs and numbers start at 101 and
  // 2000, so they can't collide with those above.
  qrCodes.push(...[101, null]
    .map((device_id, index) => ({ id: 101 + index, enterprise_id: 2, code: 2000 + index, qr_id: `D${2000 + index}`, device_id })))

  return {
    device,
    device_qr_code: qrCodes,
    device_status: [
      { id: 1, name: '运行中', color: '#00A578' },
      { id: 2, name: '待机', color: '#1989FA' },
      { id: 3, name: '维修中', color: '#FF976A' },
      { id: 4, name: '停用', color: '#969799' },
    ] as NamedOption[],
    device_type: [
      categoryNode(10, '金加工设备', [categoryNode(11, '车床'), categoryNode(12, '加工中心'), categoryNode(13, '磨床')]),
      categoryNode(20, '钣金设备', [categoryNode(21, '切割折弯'), categoryNode(22, '焊接')]),
      categoryNode(30, '公用设备', [
        categoryNode(31, '涂装'),
        categoryNode(32, '动力'),
        categoryNode(33, '起重'),
        categoryNode(34, '检测'),
      ]),
    ] as CategoryNode[],
    category_workshop: [
      categoryNode(1, '一号厂房', [categoryNode(2, '金工车间'), categoryNode(3, '钣金车间')]),
      categoryNode(7, '二号厂房', [categoryNode(4, '总装车间'), categoryNode(5, '动力站'), categoryNode(6, '检测室')]),
    ] as CategoryNode[],
    craft_produce_line: [{ id: 1, name: '金工一线' }, { id: 2, name: '钣金线' }, { id: 3, name: '总装线' }] as NamedOption[],
  }
}
