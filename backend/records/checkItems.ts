import { createAbnormalRule, createOptions } from './fieldSeed'
import type { FieldSeed } from './fieldSeed'

/** ID of the first field in this file. Each file with fields has its own range of IDs. */
export const firstCheckItemId = 8001

/** Returns the options of an item to check. All options except the first one are abnormal. */
function createCheckOptions(good: string, ...bad: string[]) {
  return { ...createOptions([good, ...bad]), ...createAbnormalRule(null, null, bad.join(',')) }
}

/** Adds the module of the check sheet to its items. */
function createSheet(id: number, items: (FieldSeed extends [string, ...infer Rest] ? Rest : never)[]): FieldSeed[] {
  return items.map(item => [`INSPECTION_CONTENT_ITEM_${id}`, ...item])
}

/**
 * Fields of check sheets 2 to 5. Plans refer to a sheet by this number (`inspection_content_id`). Sheet 1 is in
 * `fields.ts`.
 */
export const checkItems: FieldSeed[] = [
  ...createSheet(2, [
    ['主轴温度 ℃', 'num_ipt', { must_fill: 1, describe: '空转 10 分钟以后在前轴承处测量', ...createAbnormalRule(10, 65) }],
    ['主轴径向跳动 mm', 'num_ipt', createAbnormalRule(null, 0.01)],
    ['导轨润滑', 'selector', { must_fill: 1, ...createCheckOptions('充足', '偏少', '缺油') }],
    ['报警记录', 'multi_selector', { describe: '查看最近一个月的记录', ...createCheckOptions('无', '过载', '超程', '通讯中断') }],
    ['冷却液浓度 %', 'num_ipt', createAbnormalRule(5, 10)],
    ['油标照片', 'shot', { describe: '刻度要看得清' }],
    ['异响', 'text_ipt', { describe: '没有请填“无”' }],
    ['防护门与联锁', 'selector', createCheckOptions('正常', '失灵')],
    ['液压压力 MPa', 'num_ipt', createAbnormalRule(3.5, 5)],
    ['气源压力 MPa', 'num_ipt', createAbnormalRule(0.5, 0.8)],
    ['X 轴反向间隙 mm', 'num_ipt', createAbnormalRule(0, 0.02)],
    ['Y 轴反向间隙 mm', 'num_ipt', createAbnormalRule(0, 0.02)],
    ['Z 轴反向间隙 mm', 'num_ipt', createAbnormalRule(0, 0.02)],
    ['刀库换刀', 'selector', createCheckOptions('顺畅', '卡滞')],
    ['拉刀力 kN', 'num_ipt', createAbnormalRule(8, null)],
    ['排屑器', 'selector', createCheckOptions('正常', '堵塞', '停转')],
    ['电气柜温度 ℃', 'num_ipt', createAbnormalRule(null, 45)],
    ['电气柜滤网', 'selector', createCheckOptions('清洁', '需更换')],
    ['接地电阻 Ω', 'num_ipt', createAbnormalRule(null, 4)],
    ['急停按钮', 'selector', createCheckOptions('有效', '失效')],
    ['照明与指示灯', 'text_ipt'],
    ['水平复测', 'multi_text_ipt', { describe: '写下前后、左右两个方向的读数' }],
    ['下次换油日期', 'date'],
    ['保养后照片', 'shot'],
    ['操作工签字', 'sign'],
  ]),
  ...createSheet(3, [
    ['制动器', 'selector', { must_fill: 1, ...createCheckOptions('可靠', '打滑') }],
    ['钢丝绳断丝数', 'num_ipt', { must_fill: 1, describe: '一个捻距以内', ...createAbnormalRule(0, 6) }],
    ['吊钩与防脱扣', 'selector', createCheckOptions('完好', '变形', '缺失')],
    ['上限位', 'selector', createCheckOptions('有效', '失效')],
    ['现场照片', 'shot'],
    ['其他情况', 'multi_text_ipt'],
  ]),
  ...createSheet(4, [
    ['床身清洁', 'selector', { must_fill: 1, ...createCheckOptions('已完成', '未完成') }],
    ['润滑油液位 %', 'num_ipt', createAbnormalRule(20, 100)],
    ['备注', 'text_ipt'],
  ]),
  ...createSheet(5, [
    ['外观与安全防护', 'selector', { must_fill: 1, ...createCheckOptions('完好', '破损') }],
    ['运行电流 A', 'num_ipt', { describe: '额定负载下的读数', ...createAbnormalRule(10, 20) }],
    ['漏油漏气', 'selector', createCheckOptions('无', '有')],
    ['现场照片', 'shot'],
    ['附件', 'file'],
    ['说明', 'text_ipt'],
  ]),
]
