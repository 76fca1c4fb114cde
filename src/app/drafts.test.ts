import { beforeEach, expect, it, vi } from 'vitest'
import { findUnusedFiles, removeStoredFile } from '@/host/fileStore'
import type { UserRecord } from '@/types/user'
import { clearStorage, read, remove, write } from '@/host/storage'
import { drafts, dropForgottenFiles } from './drafts'
import type { SheetMarks } from './drafts'

vi.mock('@/host/fileStore')

const sheets = drafts<string>('temporaryStorage')
const sheet = (moduleName: string, more: Partial<SheetMarks> = {}): SheetMarks => ({ moduleName, type: 1, objectId: moduleName.charCodeAt(0), contentId: 1, ...more })
const [A, B] = ['A', 'B'].map(name => sheet(name))

function signIn(id: number) {
  clearStorage()
  write('user', { id, real_name: '' } as UserRecord)
}

beforeEach(() => remove('temporaryStorage'))

it('keeps drafts after signing out, and hides them from other users', () => {
  signIn(1)
  sheets.keep(A, 'first')
  sheets.keep(A, 'mine')
  sheets.keep(B, 'other sheet')
  signIn(2)
  expect(sheets.find(A)).toBeUndefined()
  sheets.keep(A, 'theirs')
  sheets.drop(B)
  signIn(1)
  expect([sheets.find(A), sheets.find(B)]).toEqual(['mine', 'other sheet'])
  sheets.drop(A)
  expect(sheets.find(A)).toBeUndefined()
  signIn(2)
  expect(sheets.find(A)).toBe('theirs')
})

it('keeps drafts that another window has stored in the meantime', () => {
  signIn(1)
  sheets.keep(A, 'there')
  const stored = read('temporaryStorage')
  remove('temporaryStorage')
  expect(sheets.find(A)).toBeUndefined()
  uni.setStorageSync('temporaryStorage', stored)
  sheets.keep(B, 'here')
  expect([sheets.find(A), sheets.find(B)]).toEqual(['there', 'here'])
})

it('stores further drafts after one was too long for the storage, and keeps those of other windows', () => {
  signIn(1)
  const stub = vi.spyOn(uni, 'setStorageSync').mockImplementationOnce(() => { throw new Error('QuotaExceededError') })
  expect(sheets.keep(A, 'too long')).toBe(false)
  stub.mockRestore()
  uni.setStorageSync('temporaryStorage', JSON.stringify([{ ...B, userId: 1, formInfo: 'there' }]))
  expect(sheets.keep(sheet('C'), 'here')).toBe(true)
  expect([A, B, sheet('C')].map(sheets.find)).toEqual([undefined, 'there', 'here'])
})

it.each<[string, SheetMarks, SheetMarks]>([
  ['two devices without a code', sheet('21undefined'), sheet('21undefined', { objectId: 2 })],
  ['a device and a product', sheet('21undefined'), sheet('21undefined', { type: 2 })],
  ['task 13 of content 2 and task 3 of content 21', sheet('213SB-1', { contentId: 2, taskId: 13 }), sheet('213SB-1', { contentId: 21, taskId: 3 })],
])('stores separate drafts for %s', (_, one, other) => {
  sheets.keep(one, 'one')
  expect(sheets.find(other)).toBeUndefined()
  sheets.keep(other, 'other')
  sheets.drop(other)
  expect(sheets.find(one)).toBe('one')
})

it('still finds drafts of older versions, which have no owner and no device ID', () => {
  write('temporaryStorage', JSON.stringify([{ moduleName: 'A', formInfo: 'old' }]))
  signIn(1)
  expect(sheets.find(A)).toBe('old')
  sheets.keep(A, 'new')
  expect(JSON.parse(read<string>('temporaryStorage')!)).toHaveLength(1)
  signIn(2)
  expect(sheets.find(A)).toBeUndefined()
})

it('finds the latest draft of a device whose code has changed', () => {
  signIn(1)
  sheets.keep(A, 'old code')
  const renamed = { ...A, moduleName: 'new code' }
  expect(sheets.find(renamed)).toBe('old code')
  write('temporaryStorage', JSON.stringify([A, renamed].map(marks => ({ ...marks, userId: 1, formInfo: marks.moduleName }))))
  expect(sheets.find(renamed)).toBe('new code')
})

it('only deletes files that no draft uses', async () => {
  const named = ['browser://store/1-a-第 "1" 张\\.jpg', '_doc/uniapp_save/17.jpg', 'wxfile://store_b.jpg']
  signIn(1)
  sheets.keep(A, JSON.stringify({ e___1: JSON.stringify([{ url: named[0] }, { url: `app://store/${named[1]}` }]) }))
  drafts<string>('temporaryStoragePoint').keep(A, named[2])
  signIn(2)
  vi.mocked(findUnusedFiles).mockResolvedValue(['browser://store/2-a-第.jpg', ...named, 'wxfile://store_c.jpg'])
  await dropForgottenFiles()
  expect(vi.mocked(removeStoredFile).mock.calls).toEqual([['browser://store/2-a-第.jpg'], ['wxfile://store_c.jpg']])
})
