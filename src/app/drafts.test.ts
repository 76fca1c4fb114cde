import { beforeEach, expect, it, vi } from 'vitest'
import { getCleanupCandidates, removeStoredFile } from '@/host/fileStore'
import type { UserRecord } from '@/types/user'
import { clearStorage, read, remove, write } from '@/host/storage'
import { createDraftStore, deleteUnusedFiles } from './drafts'
import type { SheetKey } from './drafts'

vi.mock('@/host/fileStore')

const draftStore = createDraftStore<string>('temporaryStorage')

function createSheetKey(moduleName: string, more: Partial<SheetKey> = {}): SheetKey {
  return { moduleName, type: 1, objectId: moduleName.charCodeAt(0), contentId: 1, ...more }
}
const [A, B] = ['A', 'B'].map(name => createSheetKey(name))

function signIn(id: number) {
  clearStorage()
  write('user', { id, real_name: '' } as UserRecord)
}

beforeEach(() => remove('temporaryStorage'))

it('keeps drafts after signing out, and hides them from other users', () => {
  signIn(1)
  draftStore.save(A, 'first')
  draftStore.save(A, 'mine')
  draftStore.save(B, 'other sheet')
  signIn(2)
  expect(draftStore.find(A)).toBeUndefined()
  draftStore.save(A, 'theirs')
  draftStore.remove(B)
  signIn(1)
  expect([draftStore.find(A), draftStore.find(B)]).toEqual(['mine', 'other sheet'])
  draftStore.remove(A)
  expect(draftStore.find(A)).toBeUndefined()
  signIn(2)
  expect(draftStore.find(A)).toBe('theirs')
})

it('keeps drafts that another window has stored in the meantime', () => {
  signIn(1)
  draftStore.save(A, 'there')
  const stored = read('temporaryStorage')
  remove('temporaryStorage')
  expect(draftStore.find(A)).toBeUndefined()
  uni.setStorageSync('temporaryStorage', stored)
  draftStore.save(B, 'here')
  expect([draftStore.find(A), draftStore.find(B)]).toEqual(['there', 'here'])
})

it('stores further drafts after one was too long for the storage, and keeps those of other windows', () => {
  signIn(1)
  const stub = vi.spyOn(uni, 'setStorageSync').mockImplementationOnce(() => { throw new Error('QuotaExceededError') })
  expect(draftStore.save(A, 'too long')).toBe(false)
  stub.mockRestore()
  uni.setStorageSync('temporaryStorage', JSON.stringify([{ ...B, userId: 1, formInfo: 'there' }]))
  expect(draftStore.save(createSheetKey('C'), 'here')).toBe(true)
  expect([A, B, createSheetKey('C')].map(draftStore.find)).toEqual([undefined, 'there', 'here'])
})

// `moduleName` joins the IDs of the check sheet and the task with the device's code, so different drafts can have the
// same `moduleName`.
it.each<[string, SheetKey, SheetKey]>([
  ['two devices without a code', createSheetKey('21undefined'), createSheetKey('21undefined', { objectId: 2 })],
  ['a device and a product', createSheetKey('21undefined'), createSheetKey('21undefined', { type: 2 })],
  ['task 13 with check sheet 2 and task 3 with check sheet 21', createSheetKey('213SB-1', { contentId: 2, taskId: 13 }), createSheetKey('213SB-1', { contentId: 21, taskId: 3 })],
])('stores separate drafts for %s', (_, one, other) => {
  draftStore.save(one, 'one')
  expect(draftStore.find(other)).toBeUndefined()
  draftStore.save(other, 'other')
  draftStore.remove(other)
  expect(draftStore.find(one)).toBe('one')
})

it('still finds drafts of older versions, which have no owner and no device ID', () => {
  write('temporaryStorage', JSON.stringify([{ moduleName: 'A', formInfo: 'old' }]))
  signIn(1)
  expect(draftStore.find(A)).toBe('old')
  draftStore.save(A, 'new')
  expect(JSON.parse(read<string>('temporaryStorage')!)).toHaveLength(1)
  signIn(2)
  expect(draftStore.find(A)).toBeUndefined()
})

it('finds drafts of older versions that contain IDs as strings', () => {
  write('temporaryStorage', JSON.stringify([{ ...A, objectId: `${A.objectId}`, contentId: '1', userId: '1', formInfo: 'old' }]))
  signIn(1)
  expect(draftStore.find(A)).toBe('old')
})

it('finds the latest draft of a device whose code has changed', () => {
  signIn(1)
  draftStore.save(A, 'old code')
  const renamed = { ...A, moduleName: 'new code' }
  expect(draftStore.find(renamed)).toBe('old code')
  write('temporaryStorage', JSON.stringify([A, renamed].map(sheetKey => ({ ...sheetKey, userId: 1, formInfo: sheetKey.moduleName }))))
  expect(draftStore.find(renamed)).toBe('new code')
})

it('only deletes files that no draft uses', async () => {
  const usedFiles = ['browser://store/1-a-第 "1" 张\\.jpg', '_doc/uniapp_save/17.jpg', 'wxfile://store_b.jpg']
  signIn(1)
  draftStore.save(A, JSON.stringify({ e___1: JSON.stringify([{ url: usedFiles[0] }, { url: `app://store/${usedFiles[1]}` }]) }))
  createDraftStore<string>('temporaryStoragePoint').save(A, usedFiles[2])
  signIn(2)
  vi.mocked(getCleanupCandidates).mockResolvedValue(['browser://store/2-a-第.jpg', ...usedFiles, 'wxfile://store_c.jpg'])
  await deleteUnusedFiles()
  expect(vi.mocked(removeStoredFile).mock.calls).toEqual([['browser://store/2-a-第.jpg'], ['wxfile://store_c.jpg']])
})
