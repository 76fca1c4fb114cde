import { expect, it } from 'vitest'
import { getWecomNames } from '../../backend/core/wecom'
import { startWeChat, waitUntil } from './wechat'
import { tap } from './simulate'

it('in WeCom, shows the names of users and departments with WeCom\'s own component, and attaches documents', async () => {
  const phone = await startWeChat({
    qy: {
      login: ({ success }: any) => success({ code: 'code' }),
      chooseMessageFile: ({ success }: any) => success({ tempFiles: [{ path: 'wxfile://tmp_1.pdf', size: 9, name: '说明书.pdf' }] }),
    },
    getNetworkType: ({ success }: any) => success({ networkType: 'wifi' }),
    uploadFile({ success }: any) {
      success({ statusCode: 200, data: '{"success":true,"data":{"url":"/1.pdf","full_url":"https://example.test/1.pdf"}}' })
      return { onProgressUpdate() {} }
    },
    openData: (type: string, corpid: string, id: string) =>
      corpid === enterprise.corpid && type === (Number(id) ? 'departmentName' : 'userName') ? names.get(id) : '',
    showToast: ({ complete }: any) => complete?.(),
  })
  const { calls, store } = phone.backend
  const [enterprise] = store.enterprise
  enterprise.permanent_code = 'code'
  const names = getWecomNames(store)

  phone.open('/pages/WorkLogin')
  await waitUntil(() => expect(phone.text).toContain('陈立峰苏州'))
  phone.open('/packagePlanDevice/deviceOrder/List')
  await waitUntil(() => expect(phone.text).toContain('处理人郑国栋,赵志强维修'))
  phone.open('/packagePlanDevice/inspectionPlan/List')
  await waitUntil(() => expect(phone.text).toContain('执行团队孙浩然团队'))
  phone.open('/packagePlanDevice/inspectionPlan/Detail?id=1&tab_name=inspection_task')
  await waitUntil(() => expect(phone.text).toMatch(/执行人[\u4E00-\u9FFF]{2,3}维保设备/))
  phone.open('/packageCRM/contractQuotation/Edit?id=1')
  await waitUntil(() => expect(phone.text).toContain('业务员林晓雯'))

  phone.open('/packageInformation/notice/Edit')
  await waitUntil(() => tap(phone.top, '请选择'))
  await waitUntil(() => tap(phone.top, '郑国栋'))
  tap(phone.top, '赵志强')
  tap(phone.top, '确定')
  await waitUntil(() => expect(phone.text).toContain('郑国栋,赵志强'))
  tap(phone.top, '添加附件')
  await waitUntil(() => tap(phone.top, '文件'))
  await waitUntil(() => expect(phone.text).toContain('说明书.pdf'))

  phone.open('/packageSetting/user/Edit?id=5')
  await waitUntil(() => expect(phone.text).toMatch(/姓名郑国栋.*部门服务部\/现场服务/))
  tap(phone.top, '保存')
  await waitUntil(() => expect(calls.map(({ path }) => path)).toContain('/user/edit'))
})
