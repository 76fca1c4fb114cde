import { expect, it, vi } from 'vitest'
import { startWeChat, waitUntil } from './wechat'
import { drawnWith, tap } from './simulate'

it('a customer selects a place on WeChat\'s map, or on the app\'s own page if the map fails to open', async () => {
  const setLocation = vi.fn()
  vi.stubGlobal('requirePlugin', () => ({ getLocation: () => ({ latitude: 31.2, longitude: 120.7, name: '科技大厦' }), setLocation }))
  // The map only opens the first time.
  const openMap = vi.fn().mockReturnValueOnce(true)
  const phone = await startWeChat({
    navigateTo: ({ url, fail }: any) =>
      url.startsWith('plugin://chooseLocation/index?key=map-key&') ? openMap(url) || fail({}) : phone.open(url),
  })
  const { backend } = phone
  backend.next('/enterprise/get_tencent_map_key', { envelope: { success: true, data: 'map-key' } })

  // Any page starts the app, which then loads the key of the map service.
  phone.open('/packageSinglePage/SubmintSuccess')
  await waitUntil(() => expect(backend.calls.map(({ path }) => path)).toContain('/enterprise/get_tencent_map_key'))
  phone.open('/packageSinglePage/FeedbackByEnterprise?enterpriseId=1')
  await waitUntil(() => expect(phone.text).toContain('停机情况'))
  tap(phone.top, '地图定位')
  await waitUntil(() => expect(openMap).toHaveBeenCalled())
  // The place stays even if the backend has no address for it, and the customer can select the region.
  backend.next('/enterprise/location2address_by_miniapp', { envelope: { success: true, data: null } })
  phone.top.instance.onShow()
  await waitUntil(() => expect([...phone.top.dom.querySelectorAll('wx-input')].flatMap(drawnWith)).toContain('科技大厦'))
  expect(setLocation).toHaveBeenCalledWith(null)
  expect(phone.text).toContain('地区')

  // A second tap within half a second would be ignored.
  await new Promise(resolve => setTimeout(resolve, 500))
  tap(phone.top, '地图定位')
  await waitUntil(() => expect(phone.text).toContain('确认选点'))
})
