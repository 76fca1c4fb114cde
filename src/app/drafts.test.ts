import { beforeEach, expect, it } from 'vitest'
import type { UserRecord } from '@/types/user'
import { clearStorage, remove, write } from '@/utils/storage'
import { drafts } from './drafts'

const sheets = drafts<string>('temporaryStorage')

function signIn(id: number) {
  clearStorage()
  write('user', { id, real_name: '' } as UserRecord)
}

beforeEach(() => remove('temporaryStorage'))

it('keeps a draft over a sign-out, for its owner alone', () => {
  signIn(1)
  sheets.keep('A', 'first')
  sheets.keep('A', 'mine')
  sheets.keep('B', 'other sheet')
  signIn(2)
  expect(sheets.find('A')).toBeUndefined()
  sheets.keep('A', 'theirs')
  sheets.drop('B')
  signIn(1)
  expect([sheets.find('A'), sheets.find('B')]).toEqual(['mine', 'other sheet'])
  sheets.drop('A')
  expect(sheets.find('A')).toBeUndefined()
  signIn(2)
  expect(sheets.find('A')).toBe('theirs')
})

it('still finds drafts from before they had an owner', () => {
  write('temporaryStorage', JSON.stringify([{ moduleName: 'A', formInfo: 'old' }]))
  signIn(1)
  expect(sheets.find('A')).toBe('old')
  sheets.keep('A', 'new')
  signIn(2)
  expect(sheets.find('A')).toBeUndefined()
})
