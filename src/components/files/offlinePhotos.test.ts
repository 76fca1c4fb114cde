import { afterEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { uploadStoredFiles } from '@/app/files'
import { renderImage } from '@/host/canvas'
import { getNetworkType } from '@/host/network'
import { getPosition } from '@/host/position'
import type { Position } from '@/host/position'
import type { FileRecord } from '@/types/common'
import { attachmentSettings, cameraSettings } from './fileFieldSettings'
import { useFileList } from './useFileList'

vi.mock('@/api/commonConfig', () => ({ getByModule: async () => ({ data: {} }) }))
vi.mock('@/app/branding', () => ({ mapClient: {} }))
vi.mock('@/app/geocoding', () => ({ loadAddress: async ({ latitude }: Position) => latitude === 31 ? '一号车间' : '停车场' }))
vi.mock('@/app/upload', async original => ({
  ...await original<object>(),
  uploadFile: async (path: string) => ({ url: path, full_url: `http://host/${path}`, size: 1 }),
}))
vi.mock('@/behaviors/localFileListener', () => ({ useLocalFileListener: () => () => {} }))
const { field } = vi.hoisted(() => ({ field: {} as { value: () => FileRecord[] } }))
vi.mock('@/behaviors/useForm', () => ({
  useFormField: (options: object) => Object.assign(field, options),
  useBoundValue: (props: { value?: unknown }) => () => props.value,
}))
vi.mock('@/host/canvas')
vi.mock('@/host/fileStore', async original => ({
  ...await original<object>(),
  saveFile: async (path: string) => `wxfile://store/${path}`,
  discardFile() {},
}))
vi.mock('@/host/network')
vi.mock('@/host/position')

afterEach(() => vi.useRealTimers())

it.each([
  ['the original address', attachmentSettings, async () => ({ latitude: 31, longitude: 120 }), '一号车间'],
  ['a note that the location is unknown', cameraSettings, () => Promise.reject(new Error('no satellites')), '未开启定位，暂无地址信息'],
])('writes the original time and %s on a photo that was taken offline', async (_, settings, locate, address) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 1, 3, 10, 20, 30) })
  const lines: string[] = []
  vi.mocked(renderImage).mockImplementation(async (path, { draw }) => {
    draw!({ fillText: (line: string) => lines.push(line) } as any, { width: 100, height: 100 })
    return `${path}#stamped`
  })
  vi.mocked(getNetworkType).mockResolvedValue('none')
  vi.mocked(getPosition).mockImplementationOnce(locate)
  const openField = (value?: FileRecord[]) => effectScope().run(() => useFileList({ sourceType: 'inspection', value }, settings, () => {}))!
  await openField().add([{ url: 'a.jpg', type: 'image', size: 1 }])

  // The user opens the draft days later, in another place.
  openField(JSON.parse(JSON.stringify(field.value())))
  vi.setSystemTime(new Date(2024, 1, 6))
  vi.mocked(getPosition).mockResolvedValue({ latitude: 32, longitude: 121 })
  const { files: { e___1: [uploadedFile] } } = await uploadStoredFiles({ e___1: field.value() }) as { files: Record<string, FileRecord[]> }
  expect(lines).toEqual(['2024/02/03 10:20:30', address])
  expect(uploadedFile).not.toHaveProperty('shot')
})
