/*
 * Creates company notices and knowledge articles with their categories, plus the tree of fault
 * types. The texts are kept as short rows, and seedInformation adds IDs, authors, dates and HTML
 * around them. IDs and dates depend on a row's position, so the last row of both lists is the
 * newest. Category IDs are written by hand in the article rows and have to match the tree returned
 * at the end.
 */
import type { CategoryNode } from '../../src/types/common'
import type { Knowledge, Notice } from '../../src/types/information'
import { timeDaysAgo } from '../core/time'
import { categoryNode } from './categories'

/**
 * Ordered from oldest to newest. A notice added at the end becomes the latest one and makes all
 * earlier ones four days older.
 */
const notices: [title: string, content: string][] = [
  ['关于国庆假期服务值班安排的通知', '假期期间华东、华南各安排两名工程师值班，紧急故障请直接拨打值班电话，备件中心照常发货。'],
  ['新款五轴加工中心培训报名', '本月下旬在苏州总部举办两天培训，内容包括结构讲解、精度调整与常见故障，请各组于周五前报名。'],
  ['备件领用流程调整', '自下周起，现场领用备件须在系统内关联维修工单，未关联的领用单将不予审核。'],
  ['安全生产月活动方案', '各车间每日班前会增加五分钟安全提示，重点检查设备防护罩与急停按钮。'],
  ['客户满意度回访结果', '上季度平均满意度 4.7 分，响应及时性提升明显，备件交期仍需改进。'],
  ['办公系统维护公告', '本周六 22:00 至 24:00 进行系统维护，期间可能无法登录，请提前安排工作。'],
  ['差旅报销标准更新', '新标准自下月一日起执行，请在费用单中上传完整票据照片。'],
  ['优秀服务工程师表彰', '祝贺赵志强、马文涛获得本季度优秀服务工程师称号。'],
  ['高温天气作业提醒', '户外安装作业请避开 12:00 至 15:00，并携带防暑用品。'],
  ['合同审核时限说明', '提交审核的合同将在一个工作日内处理完毕，加急合同请在备注中注明。'],
  ['年度盘点计划', '两处仓库将于月底盘点，盘点期间暂停出库半天。'],
  ['新版报价模板启用', '请统一使用新版报价模板，旧模板不再审核通过。'],
  ['消防演练通知', '周四下午三点进行消防演练，听到警报后请按路线撤离。'],
]

/**
 * The subcategory must be a child of the category in the same row, for example 12 under 1. Nothing
 * checks this, so a wrong pair would leave the article under a mismatched branch.
 */
const articles: [title: string, content: string, categoryId: number, subcategoryId: number, tags: string[]][] = [
  ['主轴异响排查步骤', '先确认异响出现的转速区间，再依次检查皮带张力、轴承温升和拉刀机构。温升超过 35℃ 时应停机更换轴承。', 1, 11, ['主轴', '故障']],
  ['激光切割面挂渣处理', '检查喷嘴是否同心、保护镜片是否污染，随后按板厚调整焦点与气压。', 1, 12, ['激光', '工艺']],
  ['伺服驱动器报警代码速查', 'E-04 过流，E-07 编码器断线，E-11 过载。出现 E-07 时先检查插头是否松动。', 1, 13, ['电气', '报警']],
  ['刀库乱刀的复位方法', '进入手动模式，逐一核对刀号后执行刀库回零，完成后用空刀测试三次。', 1, 11, ['刀库']],
  ['加工中心季度保养清单', '清洁并润滑导轨，检查各轴反向间隙，更换滤芯，校准水平。', 2, 21, ['保养']],
  ['激光器水冷机换水指南', '使用去离子水，每三个月更换一次，换水后排空管路气泡。', 2, 22, ['保养', '激光']],
  ['空压机日常点检要点', '检查油位、排气温度与冷凝水排放，记录运行小时数。', 2, 21, ['点检']],
  ['现场安装验收流程', '开箱清点、就位找平、通电检查、试切与验收签字，每一步都要拍照留存。', 3, 31, ['安装']],
  ['地基与供电要求', '大型设备需独立地基，供电波动不超过 ±10%，接地电阻小于 4 欧姆。', 3, 31, ['安装', '电气']],
  ['客户培训内容大纲', '安全须知、面板操作、程序导入、日常保养与报警处理。', 3, 32, ['培训']],
  ['备件型号对照表说明', '查询备件前先确认设备出厂编号，同一型号的不同批次可能使用不同规格。', 2, 22, ['备件']],
  ['机器人上下料碰撞后的校准', '先检查夹具与法兰，再重做零点标定，最后以 10% 速度试运行。', 1, 13, ['机器人']],
  ['切削液发臭的原因与处理', '多为细菌繁殖所致，停机前应开启循环，每周检测浓度与酸碱度。', 2, 21, ['保养']],
]

/**
 * Cuts plain text before it is wrapped in a paragraph, so a summary can't end inside a tag. Texts
 * of up to 60 characters stay whole, and no ellipsis is added to longer ones.
 */
const getSummary = (content: string) => content.slice(0, 60)

export function seedInformation() {
  // With 13 notices the ages run from 49 days down to 1 day. Older notices were read by 3 to 6
  // users: index 1 takes the first four of the list, which are 1, 2, 3 and 5.
  const notice: Notice[] = notices.map(([title, content], index) => ({
    id: index + 1,
    enterprise_id: 1,
    title,
    content: `<p>${content}</p>`,
    profile: getSummary(content),
    attachments: [],
    user_ids: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12],
    // The first user hasn't read the latest two notices.
    read_user_ids: index < notices.length - 2 ? [1, 2, 3, 5, 6, 8].slice(0, 3 + index % 4) : [2],
    create_user_id: [1, 5, 12][index % 3],
    created_at: timeDaysAgo((notices.length - 1 - index) * 4 + 1, '09:00'),
    del: 2,
  }))
  // Ages run from 117 days down to 9. Views are spread by a multiplication and a remainder, so
  // index 6 gets 102 % 90 = 12. Every fourth article, starting with the first, has `is_publish` 2
  // instead of 1.
  const knowledge: Knowledge[] = articles.map(([title, content, big_category_id, small_category_id, tags], index) => ({
    id: index + 1,
    enterprise_id: 1,
    title,
    content: `<p>${content}</p>`,
    profile: getSummary(content),
    attachments: [],
    big_category_id,
    small_category_id,
    tag_list: tags.map(name => ({ name })),
    view_count: (index * 17) % 90,
    is_publish: index % 4 ? 1 : 2,
    create_user_id: [5, 6, 10][index % 3],
    created_at: timeDaysAgo((articles.length - index) * 9, '13:30'),
    del: 2,
  }))
  // Category IDs are unique only within their own table: goods also have a category 11. The fault
  // types start at 51.
  return {
    notice,
    knowledge,
    knowledge_category: [
      categoryNode(1, '故障处理', [categoryNode(11, '机械'), categoryNode(12, '激光'), categoryNode(13, '电气')]),
      categoryNode(2, '维护保养', [categoryNode(21, '日常'), categoryNode(22, '备件耗材')]),
      categoryNode(3, '安装培训', [categoryNode(31, '安装'), categoryNode(32, '培训')]),
    ] as CategoryNode[],
    fault_type: [
      categoryNode(51, '机械故障', [categoryNode(52, '异响'), categoryNode(53, '漏油'), categoryNode(54, '精度超差')]),
      categoryNode(55, '电气故障', [categoryNode(56, '无法启动'), categoryNode(57, '报警停机')]),
    ] as CategoryNode[],
  }
}
