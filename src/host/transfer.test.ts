import { beforeEach, expect, it, vi } from 'vitest'
import { uploadNow } from './transfer'

vi.mock('./browserFiles', () => ({ loadFile: vi.fn() }))
vi.mock('./fileStore', () => ({ getUsablePath: async (path: string) => path }))

const uploadFile = vi.fn()
const abort = vi.fn()
const reportProgress = (event: object) => uploadFile.mock.lastCall![0].reportProgress(event)

beforeEach(() => {
  vi.useFakeTimers()
  uploadFile.mockReset()
    .mockImplementation(options => ({ abort, onProgressUpdate(report: () => void) { options.reportProgress = report } }))
  Object.assign(uni, { uploadFile })
})

const startUpload = () => uploadNow({ url: '/upload', path: 'photo.jpg', fields: () => ({}) }).catch(reason => reason)

it('waits for a slow upload that Android has already reported as sent, and aborts one without progress', async () => {
  const result = startUpload()
  await vi.advanceTimersByTimeAsync(59_000)
  reportProgress({ progress: 100, totalBytesExpectedToSend: 3_000_000 })
  await vi.advanceTimersByTimeAsync(300_000)
  expect(abort).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(62_000)
  expect(abort).toHaveBeenCalledOnce()
  expect((await result).message).toBe('网络超时')
})

it('repeats an upload that WeChat has interrupted while the user was in another app', async () => {
  const result = startUpload()
  // The script was paused in the background, so the timer runs just before the error arrives.
  await vi.advanceTimersByTimeAsync(60_000)
  uploadFile.mock.lastCall![0].fail({ errMsg: 'uploadFile:fail interrupted' })
  await vi.advanceTimersByTimeAsync(1000)
  expect(uploadFile).toHaveBeenCalledTimes(2)
  uploadFile.mock.lastCall![0].success({ statusCode: 200, data: 'done' })
  expect(await result).toEqual({ status: 200, body: 'done' })
})
