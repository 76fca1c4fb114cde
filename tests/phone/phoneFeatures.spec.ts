import { Buffer } from 'node:buffer'
import type { Page } from '@playwright/test'
import type { Backend } from '../../backend'
import { holdDown, ink, scan, selectFiles, sign, turnWheel } from '../fixtures'
import { expect, test } from './fixtures'
import type { Phone } from './phone'

/** Returns whether a photo is in portrait format, and the colors of its corners, clockwise from the top left. */
function inspectPhoto(page: Page, photo: Buffer) {
  return page.evaluate(async (content) => {
    const image = await createImageBitmap(await (await fetch(`data:image/jpeg;base64,${content}`)).blob())
    const canvasContext = new OffscreenCanvas(4, 4).getContext('2d')!
    canvasContext.drawImage(image, 0, 0, 4, 4)
    const corners = [[0, 0], [3, 0], [3, 3], [0, 3]].map(([x, y]) => {
      const [red, green, blue] = canvasContext.getImageData(x, y, 1, 1).data
      return green > 150 ? 'white' : red > blue ? 'red' : 'blue'
    })
    return { isUpright: image.height > image.width, corners }
  }, photo.toString('base64'))
}

/** Adds a photo to the form for a new visit. The first call also adds a field for photos to the form. */
async function addPhoto(phone: Phone, { store }: Backend) {
  if (!store.field.some(({ id }) => id === 901)) {
    store.field.push({
      ...store.field.find(({ module }) => module === 'customer_remind')!,
      id: 901,
      name: 'e___901',
      label: '现场照片',
      type: 'file',
    })
  }
  await phone.open('/packageCRM/follow/Edit?customerId=24')
  await phone.tap('添加附件')
  await phone.tap('图片或视频')
}

test('records a customer visit with its position, a photo and a signature', async ({ phone, backend, page }) => {
  const { store } = backend
  const field = store.field.find(({ module }) => module === 'customer_remind')!
  store.field.push(
    { ...field, id: 901, name: 'e___901', label: '现场照片', type: 'file' },
    { ...field, id: 902, name: 'e___902', label: '客户签字', type: 'sign' },
  )

  await phone.tap('客户管理')
  await phone.tap('佛山三水合众铝业有限公司')
  await phone.tap('跟单(1)')
  await phone.tap('新增客户跟单')
  await phone.field('跟单类型').tap()
  await phone.choose('上门跟单')
  await phone.field('下次跟单').tap()
  await phone.choose()
  await phone.fill('跟单内容', '看了样机')
  await phone.tap('添加附件')
  await phone.tap('图片或视频')
  await expect.poll(() => store.file.length).toBe(1)
  expect(await inspectPhoto(page, Buffer.from(store.file[0].content))).toEqual({ isUpright: true, corners: ['red', 'red', 'blue', 'blue'] })

  await phone.tap('点击此处签字')
  await phone.waitForRoute('packageAfterSale/SignPageApp')
  await sign(page, phone.top.locator('uni-canvas'))
  await phone.tap('确定')
  await expect.poll(() => store.file.length).toBe(2)
  expect(await ink(page, store.file[1].path)).toBeGreaterThan(1000)

  await phone.waitForRoute('packageCRM/follow/Edit')
  await page.clock.install()
  await phone.answer({ position: null })
  await phone.tap('保存')
  await expect(phone.find('定位中...')).toBeVisible()
  await page.clock.fastForward(30_000)
  await expect(phone.find('没有收到定位信号，请到窗边或室外再保存')).toBeVisible()
  await phone.tap('确认')
  await phone.answer({ position: { latitude: 31.23, longitude: 121.47 } })
  await phone.tap('保存')
  await phone.waitForRoute('packageCRM/follow/Detail')
  expect(store.customer_remind.slice(-1)[0]).toMatchObject({ content: '看了样机', location: '121.47,31.23' })
})

test('uploads a photo even if the user has closed the previous form while its photo was uploading', async ({ phone, backend, page }) => {
  await addPhoto(phone, backend)
  await page.waitForTimeout(100)
  await phone.back()
  await addPhoto(phone, backend)
  const field = phone.field('现场照片')
  await expect(field.getByLabel('删除')).toBeVisible()
  await expect(field.getByText('上传失败')).toHaveCount(0)
})

for (const [system, source, menu] of [['Android', 'camera', 1], ['iOS', 'album', 2]] as const) {
  test.describe(`on ${system}`, () => {
    test.use({ system })

    test(`doesn't offer the system settings if the user cancels the selection of a photo, or the ${source}`, async ({ phone, page }) => {
      await phone.open('/packagePlanDevice/device/Edit?id=1')
      for (const answers of [{ menu: 0 }, { menu, photos: [] }]) {
        await phone.answer(answers)
        await phone.tap('添加图片')
        await page.waitForTimeout(500)
        expect(await page.getByText('系统设置').count()).toBe(0)
      }
    })
  })
}

test.describe('on an iPhone', () => {
  test.use({ system: 'iOS' })

  test('attaches a document, and shows a message if it can\'t be copied', async ({ phone, backend, page }) => {
    const document = { name: '说明.txt', mimeType: 'text/plain', buffer: Buffer.from('content') }
    // `force`, because a transparent input covers the text.
    const chooseDocument = () => selectFiles(() => phone.find('文件').tap({ force: true }), page, document)
    await phone.open('/packageInformation/notice/Edit')
    await phone.tap('添加附件')
    // Wait until the dialog has opened.
    await phone.find('图片或视频').tap({ trial: true })
    await phone.top.locator('body').evaluate(() => {
      const { readAsDataURL } = FileReader.prototype
      FileReader.prototype.readAsDataURL = function () {
        FileReader.prototype.readAsDataURL = readAsDataURL
        this.dispatchEvent(new ProgressEvent('error'))
      }
    })
    await chooseDocument()
    await expect(page.getByText('无法选择文件，请重试')).toBeVisible()
    await chooseDocument()
    await expect(phone.find('说明.txt')).toBeVisible()
    await expect.poll(() => String(backend.store.file[0]?.content)).toBe('content')
  })

  test('shows which permission is missing if the user has denied it', async ({ phone, page }) => {
    await phone.answer({ denied: true })
    const message = page.waitForEvent('console', message => message.text().includes('请在系统设置中允许使用相机'))
    await phone.open('/packagePlanDevice/device/List')
    await phone.tap('扫码')
    await message
    await phone.open('/packageSinglePage/remoteSign/SignView?id=9')
    await phone.tap('分享给客户签字')
    await holdDown(page, phone.find('二维码'))
    await expect(phone.find('保存图片失败，需要相册权限')).toBeVisible()
  })
})

test.describe('in a web view from 2019', () => {
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 9; Pixel 3; wv) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/78.0.3904.96 Mobile Safari/537.36' })

  test('uploads a photo in the correct orientation', async ({ phone, backend, page }) => {
    await addPhoto(phone, backend)
    await expect.poll(() => backend.store.file.length).toBe(1)
    expect(await inspectPhoto(page, Buffer.from(backend.store.file[0].content)))
      .toEqual({ isUpright: true, corners: ['red', 'red', 'blue', 'blue'] })
  })
})

test('shows the link for the customer\'s signature as a QR code, and saves it to the album', async ({ phone, page }) => {
  await phone.open('/packageSinglePage/remoteSign/SignView?id=9')
  await phone.tap('分享给客户签字')
  await expect.poll(async () => scan(page, await page.screenshot())).toContain('/#/sign/9/2/')
  const saved = page.waitForEvent('console', message => message.text().startsWith('saves to the album'))
  await holdDown(page, phone.find('二维码'))
  const path = (await saved).text().split(': ')[1]
  const photo: string = await page.evaluate(path => window.device.getContent(path), path)
  expect(await scan(page, Buffer.from(photo.split(',')[1], 'base64'))).toContain('/#/sign/9/2/')
})

test('opens a document whose URL contains Chinese characters', async ({ phone, page }) => {
  await page.route('https://img/**', route => route.fulfill({ body: 'content' }))
  await phone.open('/packageGallery/Uploads')
  const opened = page.waitForEvent('console', message => message.text().startsWith('opens'))
  await phone.tap('维修手册.pdf')
  expect((await opened).text()).toMatch(/\.pdf$/)
})

test('scrolls the calendar of the task list to today', async ({ phone }) => {
  await phone.open('/packagePlanDevice/inspectionTask/List')
  await expect(phone.find('今')).toBeInViewport()
})

test('signs in with WeChat, shows an error if that fails, and doesn\'t open WeChat again after a restart', async ({ phone, backend, page }) => {
  await phone.open('/pages/Login')
  await phone.tap('微信登录')
  await expect(page.getByText('微信登录未完成，请重试')).toBeVisible()
  await phone.answer({ wechat: 'code' })
  await phone.fill('请输入手机号', backend.account.mobile)
  await phone.fill('请输入密码', 'with blank')
  await phone.tap('微信登录')
  await expect(phone.find('关联手机号')).toBeVisible()
  await phone.tap('我已阅读并同意')
  await phone.tap('暂不关联')
  await phone.tap('立即登录')

  await phone.answer({ wechat: null })
  await page.clock.install()
  await phone.tap('微信登录')
  await expect(phone.find('正在登录')).toBeVisible()
  await page.clock.fastForward(20_000)
  await expect(page.getByText('登录未完成，请重试')).toBeVisible()
  expect(backend.calls.filter(({ path }) => path === '/user/login_by_pwd'), 'the password with a space isn\'t sent').toHaveLength(1)
  await phone.answer({ wechat: 'code' })
  backend.store.user[0].openid = 'local-wechat-account'
  await phone.tap('微信登录')
  await phone.waitForRoute('pages/Index')

  const logMessages: string[] = []
  page.on('console', message => logMessages.push(message.text()))
  await phone.restart()
  await phone.waitForRoute('pages/Index')
  await expect(phone.find('客户管理')).toBeVisible()
  expect(logMessages).not.toContain('opens: WeChat')
})

test('a message stays visible after its page has closed', async ({ phone, page }) => {
  await phone.open('/packageCRM/Log?customerId=24')
  await phone.top.locator('textarea').fill('已电话回访')
  await phone.tap('保存')
  await phone.waitForRoute('pages/Index')
  await expect(page.getByText('新增成功')).toBeVisible({ timeout: 1 })
})

test.describe('on an iPhone that has run out of memory', () => {
  test.use({ system: 'iOS' })

  test('shows the typed text again', async ({ phone, page }) => {
    await phone.open('/packageCRM/Log?customerId=24')
    const input = phone.top.locator('textarea')
    await input.fill('已电话回访')
    await input.blur()
    await page.evaluate(() => window.device.reloadPage())
    await expect(input).toHaveValue('已电话回访')
  })
})

test('selects the row at which the user releases a picker column', async ({ phone, page }) => {
  await phone.open('/packageGallery/Pickers')
  await phone.field('跟进时间').getByText(/^2024-05-06/).tap()
  await turnWheel(page, phone.top.locator('uni-picker-view-column:visible').nth(1), -1)
  await phone.choose()
  await expect(phone.field('跟进时间')).toContainText('2024-04-06')
})

test('a long notice scrolls, even if it has loaded while another page was open', async ({ phone, backend, page }) => {
  const home = { envelope: {
    success: true,
    data: { now_global_notice: { content: '今晚十点到明早六点停机维护，期间不能上传文件，请提前提交您的工单。' } },
  } }
  backend.next('/wechat/home', { ...home, delay: 1000 })
  backend.next('/wechat/home', home)
  await phone.restart()
  await phone.waitForRoute('pages/Index')
  await phone.open('/packageCRM/follow/Edit?customerId=24')
  await page.waitForTimeout(1000)
  await phone.back()
  await expect(phone.top.locator('.notice-running')).toBeVisible()
})

test('shows a message if the app can\'t be shared without a connection', async ({ phone, page }) => {
  await phone.open('/packageSetting/Recommend')
  await phone.answer({ offline: true })
  await phone.tap('分享给朋友')
  await expect(page.getByText('文件下载失败')).toBeVisible()
})
