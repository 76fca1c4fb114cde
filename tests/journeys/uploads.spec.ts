import { Buffer } from 'node:buffer'
import { writeFileSync } from 'node:fs'
import type { Locator, Page } from '@playwright/test'
import { createVideo, expect, getParams, open, selectFiles, signIn, test, top } from '../fixtures'

interface File { name: string, mimeType: string, buffer: Buffer }

/** Creates a photo like those of a phone's camera: detailed, and dark behind the watermark. */
async function createPhoto(page: Page, width = 4000, height = 3000): Promise<File> {
  const data = await page.evaluate(async ([width, height]) => {
    const canvas = new OffscreenCanvas(width, height)
    const canvasContext = canvas.getContext('2d')!
    for (let i = 0; i < 40_000; i++) {
      canvasContext.fillStyle = `hsl(${i % 360} 60% ${10 + i % 30}%)`
      canvasContext.fillRect(Math.random() * width, Math.random() * height, width / 40, height / 90)
    }
    const image = canvasContext.getImageData(0, 0, width, height)
    for (let i = 0; i < image.data.length; i++)
      image.data[i] += Math.random() * 24
    canvasContext.putImageData(image, 0, 0)
    const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.97 })
    return new Promise<string>((resolve) => {
      const reader = new FileReader()
      reader.onload = () => resolve(String(reader.result).split(',')[1])
      reader.readAsDataURL(blob)
    })
  }, [width, height])
  return { name: 'IMG_0001.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(data, 'base64') }
}

/**
 * Returns the photo as if taken in portrait orientation: its pixels are stored in landscape format, and its EXIF data
 * contain the rotation.
 */
function inPortraitFormat({ buffer, ...file }: File): File {
  const exifData = Buffer.from('ffe100224578696600004d4d002a00000008000101120003000000010006000000000000', 'hex')
  return { ...file, buffer: Buffer.concat([buffer.subarray(0, 2), exifData, buffer.subarray(2)]) }
}

async function upload(page: Page, field: Locator, files: File[], source = '图片或视频') {
  await field.getByText('添加附件').click()
  await selectFiles(() => top(page).getByText(source, { exact: true }).locator('visible=true').click(), page, files)
}

/** Waits until a file has been uploaded, because the user can't open it before. */
const waitForUpload = (field: Locator) => expect(field.getByLabel('删除')).toBeVisible()

async function submit(page: Page) {
  // The form can't be submitted before.
  await expect(top(page).locator('uni-view:has(> .upload-attachments)')).not.toContainText('上传中...')
  await top(page).getByText('提交', { exact: true }).click()
  return JSON.parse(await top(page).locator('.upload-sent').textContent() ?? '')
}

test.beforeEach(async ({ signedIn }) => {
  await open(signedIn, '/packageGallery/Uploads')
  await expect(top(signedIn).getByText('报修照片')).toBeVisible()
})

test('a failed upload shows the reason, blocks the form and can be retried', async ({ signedIn: page, backend }) => {
  const field = top(page).locator('.upload-attachments')
  await upload(page, field, [createVideo('a.mp4'), createVideo('b.webm')])
  await expect(page.getByText('上传文件不支持.webm格式')).toBeVisible()
  await page.goBack()
  const faults = [
    ['rejected.mp4', { envelope: { success: false, msg: '文件名含有敏感词' } }, '文件名含有敏感词'],
    ['cut.mp4', { cut: true }, '文件上传失败，请检查网络后重试'],
    ['large.mp4', { status: 413, body: '{"success":false,"msg":"文件过大"}' }, '文件过大'],
    ['proxy.mp4', { status: 502, body: '<html>' }, '文件上传失败:502'],
    ['page.mp4', { status: 200, body: '<html>' }, /文件上传失败/],
  ] as const
  for (const [index, [name, fault, reason]] of faults.entries()) {
    backend.next('/upload/file', fault)
    await upload(page, field, [createVideo(name)])
    await expect(field.getByText('上传失败', { exact: true })).toBeVisible()
    await expect(field.getByText(reason)).toBeVisible()
    await top(page).getByText('提交', { exact: true }).click()
    await expect(page.getByText('上传文件错误，请删除后重新上传')).toBeVisible()
    await field.getByText('重试', { exact: true }).click()
    await expect(field.getByText('上传失败', { exact: true })).toBeHidden()
    await expect.poll(() => backend.store.file.length).toBe(index + 1)
  }
  const { attachments } = await submit(page)
  expect(attachments.map((file: any) => [file.original_name, file.status])).toEqual(faults.map(([name]) => [name, 'done']))
  expect(attachments.map((file: any) => file.url)).toEqual(backend.store.file.map(({ path }) => path))
})

test('continues the uploads after the user has signed in again', async ({ signedIn: page, backend }) => {
  const field = top(page).locator('.upload-attachments')
  backend.next('/upload/file', { envelope: { success: false, error_code: '001', msg: '请先登录' } }, 2)
  await upload(page, field, [createVideo('a.mp4'), createVideo('b.mp4')])
  await expect(page).toHaveURL(/pages\/Login/)
  await signIn(page, backend.account)
  await expect(field.getByText('上传中...')).toHaveCount(0)
  const { attachments } = await submit(page)
  expect(attachments.map((file: any) => [file.original_name, file.status])).toEqual([['a.mp4', 'done'], ['b.mp4', 'done']])
})

test('uploads at most three files at once, and blocks the form until all are finished', async ({ signedIn: page, backend }) => {
  const field = top(page).locator('.upload-attachments')
  backend.next('/upload/file', { delay: 50_000 }, 3)
  await upload(page, field, ['x.mp4', 'y.mp4', 'z.mp4'].map(createVideo))
  await expect.poll(() => getParams(backend, '/upload/file')).toHaveLength(3)
  // Uploads of a closed form must not delay new ones.
  await page.goBack()
  await open(page, '/packageGallery/Uploads')
  await expect(field.getByText('上传中...')).toHaveCount(0)

  let uploadCount = 0
  let finishUploads = () => {}
  const canFinish = new Promise<void>((resolve) => { finishUploads = resolve })
  await page.route('**/upload/file', async (route) => {
    uploadCount++
    await canFinish
    await route.continue()
  })
  await upload(page, field, ['a.mp4', 'b.mp4', 'c.mp4', 'd.mp4', 'e.mp4'].map(createVideo))
  await expect(field.getByText('上传中...')).toHaveCount(5)
  await expect.poll(() => uploadCount).toBe(3)
  await page.waitForTimeout(500)
  expect(uploadCount).toBe(3)
  await top(page).getByText('提交', { exact: true }).click()
  await expect(page.getByText('文件上传中，请稍后提交')).toBeVisible()
  finishUploads()
  await expect(field.getByText('上传中...')).toHaveCount(0)

  await field.getByLabel('删除').nth(1).click()
  await page.getByText('删除', { exact: true }).click()
  const { attachments } = await submit(page)
  expect(attachments.map((file: any) => file.original_name)).toEqual(['a.mp4', 'c.mp4', 'd.mp4', 'e.mp4'])
})

test('back navigation closes an image preview, but not the form', async ({ signedIn: page }) => {
  const field = top(page).locator('.upload-attachments')
  const preview = page.locator('#u-a-p img')
  await upload(page, field, [await createPhoto(page, 80, 60)])
  await waitForUpload(field)
  for (const close of [() => preview.click(), () => page.goBack()]) {
    await field.getByText('IMG_0001.jpg').click()
    await expect(preview).toBeVisible()
    await close()
    await expect(preview).toBeHidden()
  }
  expect((await submit(page)).attachments).toHaveLength(1)
  await page.goBack()
  await expect(top(page).getByText('报修照片')).toBeHidden()
})

test('in the browser of another app, opens documents on the same page if the user confirms', async ({ signedIn: page }) => {
  const field = top(page).locator('.upload-attachments')
  await upload(page, field, [{ name: 'manual.txt', mimeType: 'text/plain', buffer: Buffer.from('manual') }], '文件')
  await waitForUpload(field)
  await page.evaluate(() => Object.defineProperty(navigator, 'userAgent', { value: 'MicroMessenger' }))
  page.once('dialog', dialog => dialog.accept())
  const download = page.waitForEvent('download')
  await field.getByText('manual.txt').click()
  expect((await download).url()).toMatch(/\.txt$/)
})

test('plays a video on top of the form, and shows a message if the browser can\'t play it', async ({ signedIn: page }) => {
  const field = top(page).locator('.upload-photos')
  await selectFiles(() => field.getByText('添加附件').click(), page, [createVideo('a.mp4')])
  await waitForUpload(field)
  await field.getByText('a.mp4').click()
  await expect(page.getByText('无法播放此视频')).toBeVisible()

  // The video keeps loading.
  await page.route('**/*.mp4', () => {})
  await field.getByText('a.mp4').click()
  await expect(page.locator('video')).toBeVisible()
  await page.goBack()
  await expect(page.locator('video')).toBeHidden()
  expect((await submit(page)).photos).toHaveLength(1)
})

test('cancels a stalled upload, and offers a retry', async ({ signedIn: page, backend }) => {
  const field = top(page).locator('.upload-attachments')
  await page.clock.install()
  backend.next('/upload/file', { delay: 50_000 })
  await upload(page, field, [createVideo('slow.mp4')])
  await expect(field.getByText('上传中...')).toBeVisible()
  await expect.poll(() => backend.calls.at(-1)?.path).toBe('/upload/file')
  // If the browser only reports the progress now, the time limit starts again.
  await expect(async () => {
    await page.clock.fastForward(61_000)
    await expect(field.getByText('文件上传失败:网络超时')).toBeVisible({ timeout: 3000 })
  }).toPass()
  await field.getByText('重试').click()
  await expect(field.getByText('上传失败', { exact: true })).toBeHidden()
  expect((await submit(page)).attachments).toHaveLength(1)
})

test('uploads files even if the phone\'s clock changes', async ({ signedIn: page }) => {
  await page.clock.setSystemTime(Date.now() + 3 * 3_600_000)
  await upload(page, top(page).locator('.upload-attachments'), ['a.mp4', 'b.mp4', 'c.mp4'].map(createVideo))
  await expect.poll(async () => (await submit(page)).attachments).toHaveLength(3)
})

test('compresses a 12-megapixel photo and adds a watermark without blocking the page', async ({ signedIn: page, backend }, testInfo) => {
  const field = top(page).locator('.upload-photos')
  const takenPhoto = inPortraitFormat(await createPhoto(page))
  expect(takenPhoto.buffer.length).toBeGreaterThan(3_000_000)
  // Selects the photo from the disk, because sending its content to the browser would block the page.
  const file = testInfo.outputPath(takenPhoto.name)
  writeFileSync(file, takenPhoto.buffer)
  await page.evaluate(() => {
    let last = performance.now()
    const measurement = Object.assign(window, { longestFrame: 0 })
    const tick = (now: number) => {
      measurement.longestFrame = Math.max(measurement.longestFrame, now - last)
      last = now
      requestAnimationFrame(tick)
    }
    requestAnimationFrame(tick)
  })
  await selectFiles(() => field.getByText('添加附件').click(), page, file)
  const startTime = Date.now()
  await expect(field.getByText('上传中...')).toBeVisible()
  await expect(field.getByText('上传中...')).toHaveCount(0)
  const uploadTime = Date.now() - startTime
  const longestFrameTime = await page.evaluate(() => (window as any).longestFrame)
  // Busy machines need longer for each frame, but also for the upload.
  expect(longestFrameTime).toBeLessThan(Math.max(500, uploadTime / 2))

  // This field is for customer pages, so it doesn't send the token.
  expect(backend.calls.find(({ path }) => path === '/upload/file')?.params).not.toHaveProperty('token')
  const { path, content } = backend.store.file.at(-1)!
  expect(content.length).toBeLessThan(1_000_000)
  const uploadedImage = await page.evaluate(async (path) => {
    const image = await createImageBitmap(await (await fetch(path)).blob())
    const canvasContext = new OffscreenCanvas(image.width, image.height).getContext('2d')!
    canvasContext.drawImage(image, 0, 0)
    const { width, height } = image
    // The text of the watermark is in this area.
    const { data } = canvasContext.getImageData(width * 0.03, height - width * 0.12, width * 0.4, width * 0.08)
    let whitePixels = 0
    for (let i = 0; i < data.length; i += 4)
      whitePixels += Number(Math.min(data[i], data[i + 1], data[i + 2]) > 200)
    return { width, height, whitePixels }
  }, path)
  expect(uploadedImage).toMatchObject({ width: 3000, height: 4000 })
  expect(uploadedImage.whitePixels).toBeGreaterThan(10_000)
})

test('starts the app and compresses a large photo in browsers without modern functions', async ({ signedIn: page, backend }) => {
  const takenPhoto = await createPhoto(page)
  await page.addInitScript(() => {
    for (const [owner, name] of [
      [window, 'createImageBitmap'],
      [window, 'OffscreenCanvas'],
      [Object, 'fromEntries'],
      [Array.prototype, 'flat'],
      [Array.prototype, 'flatMap'],
    ] as const)
      Reflect.deleteProperty(owner, name)
  })
  await page.reload()
  const field = top(page).locator('.upload-attachments')
  await upload(page, field, [takenPhoto])
  await expect(field.getByText('上传中...')).toBeVisible()
  await expect(field.getByText('上传中...')).toHaveCount(0)
  expect((await submit(page)).attachments).toMatchObject([{ status: 'done' }])
  expect(backend.store.file.at(-1)!.content.length).toBeLessThan(1_000_000)
})

test('keeps an offline photo after a reload, and uploads it later', async ({ signedIn: page, backend, context }) => {
  const field = top(page).locator('.upload-draft')
  const takenPhoto = await createPhoto(page, 1600, 1200)
  await field.getByText('添加附件').click()
  await expect(top(page).getByText('图片或视频', { exact: true }).locator('visible=true')).toBeVisible()
  await context.setOffline(true)
  await selectFiles(() => top(page).getByText('图片或视频', { exact: true }).locator('visible=true').click(), page, [takenPhoto])
  await expect(field.getByText('待上传')).toBeVisible()
  expect(backend.store.file).toHaveLength(0)

  await context.setOffline(false)
  await page.reload()
  await expect(field.getByText('待上传')).toBeVisible()
  await expect(field.locator('img[src^="blob:"]')).toHaveCount(1)
  await field.getByText('补传').click()
  await expect(field.getByText('待上传')).toBeHidden()
  await expect(field.getByText(takenPhoto.name)).toBeVisible()
  expect(backend.store.file).toHaveLength(1)
})

test('shows that a camera photo is uploading, and offers a retry if the upload fails', async ({ signedIn: page, backend }) => {
  // With a key for the map service, the app loads the address for the watermark before it uploads a photo.
  backend.next('/enterprise/get_tencent_map_key', { envelope: { success: true, data: 'key' } })
  await page.reload()
  const field = top(page).locator('.upload-shots')
  const takenPhoto = await createPhoto(page, 800, 600)
  backend.hold('/upload/file', { envelope: { success: false, msg: 'no' } })
  await upload(page, field, [takenPhoto], '拍照')
  await expect.poll(() => backend.calls.at(-1)?.path).toBe('/upload/file')
  await expect(top(page).getByText('上传中...')).toBeVisible()
  backend.release()
  await expect(field.getByText('文件上传失败')).toBeVisible()
  await page.goBack()
  await top(page).getByText('提交', { exact: true }).click()
  await expect(page.getByText('上传图片错误，请删除后重新上传')).toBeVisible()
  await field.getByText('添加附件').click()
  await top(page).getByText('重新上传', { exact: true }).click()
  await expect(field.getByText('上传失败', { exact: true })).toBeHidden()
  await expect(field.getByText(takenPhoto.name)).toBeVisible()
  const { shots } = await submit(page)
  expect(shots).toMatchObject([{ id: null, original_name: takenPhoto.name, fileType: 'image' }])
  expect(shots[0]).not.toHaveProperty('status')
})

test('the image grid limits the number of images, and removes rejected ones', async ({ signedIn: page, backend }) => {
  const field = top(page).locator('.upload-pictures')
  const takenPhoto = await createPhoto(page, 400, 300)
  backend.next('/upload/upload_goods_avatar', { envelope: { success: false, msg: '图片不清晰' } })
  await selectFiles(() => field.getByLabel('添加图片').click(), page, [takenPhoto])
  await expect(page.getByText('图片不清晰')).toBeVisible()
  await expect(field.getByLabel('删除')).toHaveCount(0)
  // Some Android phones return photos without an extension.
  await selectFiles(
    () => field.getByLabel('添加图片').click(),
    page,
    [takenPhoto, takenPhoto, { ...takenPhoto, name: '1000012345', mimeType: '' }],
  )
  await expect(field.getByLabel('删除')).toHaveCount(3)
  await expect(field.getByLabel('添加图片')).toBeHidden()
  await field.getByLabel('删除').first().click()
  await expect(field.getByLabel('添加图片')).toBeVisible()
})
