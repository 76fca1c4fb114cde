import type { Page } from '@playwright/test'
import { answerAddresses, expect, ink, open, sign, signIn, test, top } from '../fixtures'

async function submit(page: Page) {
  await top(page).getByText('提交', { exact: true }).click()
  return JSON.parse(await top(page).locator('.fields-submitted').textContent() ?? '')
}

/** Returns the brightness of the signature canvas as it appears on the screen, from 0 to 255. */
async function getCanvasBrightness(page: Page) {
  const screenshot = (await top(page).locator('canvas').screenshot()).toString('base64')
  return page.evaluate(async (content) => {
    const image = await createImageBitmap(await (await fetch(`data:image/png;base64,${content}`)).blob())
    const canvasContext = new OffscreenCanvas(1, 1).getContext('2d')!
    canvasContext.drawImage(image, 20, 20, 1, 1, 0, 0, 1, 1)
    return canvasContext.getImageData(0, 0, 1, 1).data[0]
  }, screenshot)
}

test.beforeEach(async ({ signedIn }) => {
  await open(signedIn, '/packageGallery/Fields')
})

test('keeps a signature if its upload fails or the session expires', async ({ signedIn: page, backend, context }) => {
  const field = top(page).getByText('点击此处签字')
  await expect(field).toBeVisible()
  // Wait until all images have loaded. Offline, images of signatures would fail to load and show an error dialog.
  await expect(top(page).locator('uni-image:not(:has(img))')).toHaveCount(0)
  await context.setOffline(true)
  await field.click()
  await expect(page.getByText('暂不支持离线签名')).toBeVisible()
  await context.setOffline(false)

  await field.click()
  await expect(page).toHaveURL(/SignPageApp/)
  await top(page).getByText('确定').click()
  await expect(page.getByText('请先签字')).toBeVisible()
  // Many phones apply a dark mode to pages, but not to the signature, which would be invisible on a dark canvas.
  await page.emulateMedia({ colorScheme: 'dark' })
  await (await context.newCDPSession(page)).send('Emulation.setAutoDarkModeOverride', { enabled: true })
  expect(await getCanvasBrightness(page)).toBeGreaterThan(200)
  await sign(page)
  await top(page).getByText('清除').click()
  await expect(top(page).getByText('请在此处签字')).toBeVisible()
  await expect.poll(() => top(page).locator('canvas').evaluate((canvas: HTMLCanvasElement) =>
    canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height).data.some(Boolean))).toBe(false)
  // The user turns the phone to have more space for the signature. The button still has to be visible.
  await page.setViewportSize({ width: 812, height: 331 })
  await expect(top(page).getByText('确定')).toBeInViewport({ ratio: 1 })
  await sign(page)
  backend.next('/upload/file', { status: 502, body: '' })
  await top(page).getByText('确定').click()
  await expect(page.getByText('签字保存失败，请检查网络后重试')).toBeVisible()
  await page.setViewportSize({ width: 375, height: 812 })
  backend.store.session = []
  await top(page).getByText('确定').click()
  await signIn(page, backend.account)

  await expect(page).toHaveURL(/Fields/)
  const [signature, ...others] = (await submit(page)).sign
  expect(others).toEqual([])
  expect(signature).toMatchObject({ id: null, fileType: 'image', url: backend.store.file[0].path })
  expect(await ink(page, signature.full_url), 'pixels of the whole signature').toBeGreaterThan(5000)
})

test('selects linked records and users on selector pages', async ({ signedIn: page, backend }) => {
  const form = top(page).locator('.fields-form')
  const row = (name: string) => top(page).locator('uni-scroll-view').getByText(name).first()
  const { id, name } = backend.store.customer[2]

  await form.getByText('请选择').nth(0).click()
  await expect(top(page).getByText('选择所属客户')).toBeVisible()
  await row(name).click()
  await expect(form.getByText(name)).toBeVisible()

  await form.getByText('请选择').nth(1).click()
  await expect(page.getByText('请先选择团队')).toBeVisible()

  await form.getByText('请选择').nth(0).click()
  await expect(top(page).getByText('选择人员')).toBeVisible()
  await top(page).locator('input').fill('周子昂')
  await row('周子昂').click()
  await expect(page).toHaveURL(/Fields/)
  // The salesperson can't be a handler, too, so the selected handlers are cleared.
  expect(await submit(page)).toMatchObject({ customer: id, salesman: 3, helpers: [3, 5], keeper: '', handlers: null, formula: '' })
  await form.getByText('加上郑国栋').click()
  expect(await submit(page)).toMatchObject({ handlers: [5] })
})

test('finds the position of an address, and keeps the text for correction if that fails', async ({ signedIn: page, backend, context }) => {
  await answerAddresses(context, address => address === '星湖街 328 号'
    ? { status: 0, result: { location: { lat: 31.26, lng: 120.73 } } }
    : { status: 347, message: '查询无结果' })
  // The key of the map service fails to load when the app starts, and is loaded again when it is needed.
  backend.next('/enterprise/get_tencent_map_key', { cut: true })
  backend.next('/enterprise/get_tencent_map_key', { envelope: { success: true, data: 'KEY' } })
  await page.reload()
  await page.getByText('确认', { exact: true }).click()

  await top(page).getByText('地址解析').click()
  const parseButton = top(page).getByText('解析', { exact: true })
  const address = top(page).locator('textarea')
  await parseButton.click()
  await expect(page.getByText('请填写地址')).toBeVisible()
  await address.fill('星湖')
  await parseButton.click()
  await expect(page.getByText('解析地址失败，请完善地址信息或手动填写')).toBeVisible()
  await expect(address).toHaveValue('星湖')
  await address.fill('星湖街\n328 号\n')
  await parseButton.click()
  await expect(address).toBeHidden()
  await expect(top(page).locator('.fields-point')).toHaveText('{"longitude":120.73,"latitude":31.26,"name":"星湖街 328 号"}')
})

test('opens the map when the user taps an address, and the tracking for a parcel number', async ({ signedIn: page, context }) => {
  await context.route('https://apis.map.qq.com/**', route => route.fulfill({ body: '' }))
  const map = page.waitForEvent('popup')
  await top(page).getByText(/^江苏省苏州市/).first().click()
  expect(decodeURIComponent((await map).url())).toContain('coord:31.26,120.73;title:江苏省苏州市')

  await top(page).getByText('SF1234567890123').first().click()
  await expect(page).toHaveURL(/ExpressTrace\?order=SF1234567890123$/)
})
