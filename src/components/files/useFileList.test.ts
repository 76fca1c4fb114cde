import { expect, it, vi } from 'vitest'
import { effectScope, nextTick, shallowReactive } from 'vue'
import { uploadFile, UploadRejected } from '@/app/upload'
import { discardFile } from '@/host/fileStore'
import { showFormError } from '@/state/messages'
import type { FileRecord } from '@/types/common'
import { attachmentSettings, cameraSettings } from './fileFieldSettings'
import { useFileList } from './useFileList'

vi.mock('@/app/branding', () => ({ mapClient: undefined, loadBranding: async () => true }))
vi.mock('@/app/upload', async original => ({ ...await original<object>(), uploadFile: vi.fn() }))
const { field } = vi.hoisted(() => ({
  field: {} as { value: () => FileRecord[], getBlockingReason: () => string, storeFiles: () => Promise<void> },
}))
vi.mock('@/state/messages')
vi.mock('@/host/fileStore', async original => ({
  ...await original<object>(),
  saveFile: async (path: string) => `wxfile://store/${path}`,
  discardFile: vi.fn(),
}))
vi.mock('@/behaviors/localFileListener', () => ({ useLocalFileListener: () => () => {} }))
vi.mock('@/behaviors/useForm', () => ({
  useFormField: (options: object) => Object.assign(field, options),
  useBoundValue: (props: { value?: unknown }) => () => props.value,
}))

it('keeps running uploads when the parent passes an older or empty list', async () => {
  const emittedLists: FileRecord[][] = []
  const props = shallowReactive<{ value: FileRecord[] }>({ value: [] })
  const list = effectScope().run(() => useFileList(props, attachmentSettings, files => emittedLists.push(files)))!
  const finishUploads: (() => void)[] = []
  vi.mocked(uploadFile).mockImplementation(path => new Promise((resolve) => {
    finishUploads.push(() => resolve({ url: `/f/${path}`, full_url: `http://host/f/${path}`, size: 1 }))
  }))

  const upload = list.add(['a.pdf', 'b.pdf'].map(url => ({ url, type: 'file', size: 1, name: url })))
  props.value = []
  await nextTick()
  expect(list.rows.value).toHaveLength(2)
  await vi.waitFor(() => expect(finishUploads).toHaveLength(2))
  finishUploads[1]()
  await vi.waitFor(() => expect(field.value()).toHaveLength(1))
  expect(field.getBlockingReason()).toBe('文件上传中，请稍后提交')

  // An older list from the field, in which both files were still uploading.
  props.value = emittedLists[1]
  await nextTick()
  expect(field.value().map(({ url }) => url)).toEqual(['/f/b.pdf'])
  finishUploads[0]()
  await upload
  expect(field.value().map(({ url }) => url)).toEqual(['/f/a.pdf', '/f/b.pdf'])
  expect(field.getBlockingReason()).toBe('')
})

it('blocks the form until a failed photo has been uploaded', async () => {
  const list = effectScope().run(() => useFileList({}, cameraSettings, () => {}))!
  vi.mocked(uploadFile).mockRejectedValueOnce(new Error('文件上传失败:断网'))
  const chosenFiles = await list.getChosenFiles(Promise.resolve([{ url: 'IMG_1.JPG', type: 'video', size: 1, name: '' }]))
  await list.add(chosenFiles)
  expect(field.getBlockingReason()).toBe('上传图片错误，请删除后重新上传')
  vi.mocked(uploadFile).mockResolvedValueOnce({ url: '/f/1', full_url: 'http://host/f/1.jpg', size: 1 })
  await list.retry(list.rows.value)
  expect(field.getBlockingReason()).toBe('')
  expect(field.value()).toHaveLength(1)
})

it('stores a file of a check sheet on the device if the network fails, but not if the backend rejects it', async () => {
  const list = effectScope().run(() => useFileList({ sourceType: 'inspection' }, attachmentSettings, () => {}))!
  const videoFile = { url: 'a.mp4', type: 'video' as const, size: 1, name: 'a.mp4' }
  vi.mocked(uploadFile).mockRejectedValueOnce(new Error('文件上传失败:超时'))
  await list.add([videoFile])
  expect(field.getBlockingReason()).toBe('')
  expect(field.value()).toMatchObject([{ url: 'wxfile://store/a.mp4', saveStatus: 'storage', status: 'done' }])
  vi.mocked(uploadFile).mockRejectedValueOnce(new UploadRejected('文件名含有敏感词'))
  await list.add([videoFile])
  expect(field.getBlockingReason()).toBe('上传文件错误，请删除后重新上传')
})

it('stores running and rejected uploads on the device for a draft, and continues the running ones', async () => {
  const list = effectScope().run(() => useFileList({ sourceType: 'inspection' }, cameraSettings, () => {}))!
  const createPhoto = (url: string) => ({ url, type: 'image' as const, size: 1, name: url })
  const runningUploads: { finish: () => void, fail: () => void }[] = []
  vi.mocked(uploadFile).mockRejectedValueOnce(new UploadRejected('登录已失效'))
  await list.add([createPhoto('rejected.jpg')])
  vi.mocked(uploadFile).mockImplementation(path => new Promise((resolve, reject) => {
    runningUploads.push({
      finish: () => resolve({ url: `/f/${path}`, full_url: `http://host/f/${path}`, size: 1 }),
      fail: () => reject(new Error('断网')),
    })
  }))
  const uploads = list.add([createPhoto('a.jpg'), createPhoto('b.jpg')])
  await vi.waitFor(() => expect(runningUploads).toHaveLength(2))

  await field.storeFiles()
  const getPaths = () => field.value().map(({ url }) => url)
  expect(getPaths()).toEqual(['rejected.jpg', 'a.jpg', 'b.jpg'].map(name => `wxfile://store/${name}`))
  expect(field.getBlockingReason()).toBe('')
  runningUploads[0].finish()
  runningUploads[1].fail()
  await uploads
  expect(getPaths()).toEqual(['wxfile://store/rejected.jpg', '/f/a.jpg', 'wxfile://store/b.jpg'])
})

it('deletes the temporary files when the form closes, and then shows no more errors', async () => {
  const scope = effectScope()
  const list = scope.run(() => useFileList({}, attachmentSettings, () => {}))!
  let finishSlowUploads!: () => void
  const slowUploadsFinished = new Promise<void>((resolve) => { finishSlowUploads = resolve })
  vi.mocked(uploadFile).mockImplementation(async (path) => {
    if (path.startsWith('slow'))
      await slowUploadsFinished
    if (path.endsWith('rejected.pdf'))
      throw new UploadRejected('文件名含有敏感词')
    return { url: `/f/${path}`, full_url: `http://host/f/${path}`, size: 1 }
  })
  const names = ['sent.pdf', 'rejected.pdf', 'slow.pdf', 'slow-rejected.pdf']
  const uploads = list.add(names.map(url => ({ url, type: 'file', size: 1, name: url })))
  await vi.waitFor(() => expect(list.rows.value.map(({ record }) => record.status)).toEqual(['done', 'error', 'uploading', 'uploading']))
  const getDeletedPaths = () => vi.mocked(discardFile).mock.calls.map(([path]) => path)
  expect(getDeletedPaths()).toEqual([])
  scope.stop()
  await vi.waitFor(() => expect(getDeletedPaths()).toEqual(names))
  vi.mocked(showFormError).mockClear()
  finishSlowUploads()
  await uploads
  expect(showFormError).not.toHaveBeenCalled()
})
