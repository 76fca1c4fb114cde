import { Buffer } from 'node:buffer'
import { writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { encode } from 'uqr'
import { launchOptions } from '../../tools/browsers.mjs'
import { expect, homeUrl, test } from '../fixtures'

/** Writes a video that shows a QR code. */
function writeVideo(text: string) {
  const [width, height, scale] = [640, 480, 8]
  const { data, size } = encode(text)
  const isBlack = (x: number, y: number) =>
    data[Math.floor((y - (height - size * scale) / 2) / scale)]?.[Math.floor((x - (width - size * scale) / 2) / scale)]
  const brightness = Buffer.from(Array.from({ length: width * height }, (_, index) =>
    isBlack(index % width, Math.floor(index / width)) ? 16 : 235))
  const path = join(tmpdir(), `scanned-code-${process.pid}.y4m`)
  writeFileSync(path, Buffer.concat([
    Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1\nFRAME\n`),
    brightness,
    Buffer.alloc(width * height / 2, 128),
  ]))
  return path
}

test.use({ launchOptions: { ...launchOptions, args: [
  '--use-fake-ui-for-media-stream',
  '--use-fake-device-for-media-stream',
  `--use-file-for-fake-video-capture=${writeVideo('https://qr.example.test/#/d?i=D1000\n')}`,
] } })

test('reads a QR code with the camera', async ({ signedIn: page }) => {
  await page.getByText('维保/点检').first().click()
  await expect(page).toHaveURL(/InspectionScanDetail/)
})

test('back navigation closes the scanner and turns the camera off, even if it starts later', async ({ signedIn: page }) => {
  const camera = await page.evaluateHandle(async () => {
    const stream = await navigator.mediaDevices.getUserMedia({ video: true })
    navigator.mediaDevices.getUserMedia = () => new Promise(resolve => setTimeout(resolve, 1000, stream))
    return stream.getTracks()[0]
  })
  await page.getByText('维保/点检').first().click()
  await expect(page.getByText('手动输入')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('手动输入')).toBeHidden()
  await expect.poll(() => camera.evaluate(({ readyState }) => readyState)).toBe('ended')
  await expect(page).toHaveURL(homeUrl)
})
