import { expect, it, vi } from 'vitest'
import { uploadStoredFiles } from './files'
import { uploadFile } from './upload'

vi.mock('./upload')

it('uploads the files that a form has stored, and keeps those that fail', async () => {
  const createStoredFile = (name: string) => ({ url: `wxfile://store/${name}`, full_url: '', original_name: name, saveStatus: 'storage' })
  const uploaded = { url: '/f/1', full_url: 'http://host/f/1' }
  vi.mocked(uploadFile).mockImplementation(async (path) => {
    if (path.endsWith('b.mp4'))
      throw new Error('断网')
    return { ...uploaded, size: 9 }
  })
  const { files, uploadedPaths, error } = await uploadStoredFiles({
    e___1: JSON.stringify([{ url: '/old' }, createStoredFile('a.mp4'), createStoredFile('b.mp4')]),
    e___2: JSON.stringify([{ url: '/old' }]),
    e___3: 'see http://host//store',
  })
  expect(files)
    .toEqual({ e___1: [{ url: '/old' }, { ...uploaded, original_name: 'a.mp4', file_size: 9, status: 'done' }, createStoredFile('b.mp4')] })
  expect(uploadedPaths).toEqual([createStoredFile('a.mp4').url])
  expect(error?.message).toBe('断网')
})
