import { expect, it } from 'vitest'
import type { ChosenFile } from '@/host/media'
import { attachmentSettings, cameraSettings, photoSettings, portalSettings } from './fileFieldSettings'
import { createChosenRow, createRowFromValue, hasTooMany } from './fileRow'

const createChosenFile = (url: string, type: ChosenFile['type'], name?: string): ChosenFile => ({ url, type, size: 1, name })

it.each([
  ['拍摄图片.jpeg', 'image', attachmentSettings, createChosenFile('wx://tmp/1.jpeg', 'image')],
  ['拍摄图片.png', 'file', attachmentSettings, createChosenFile('wx://tmp/1', 'image')],
  ['拍摄视频.mp4', 'video', attachmentSettings, createChosenFile('wx://tmp/1.MOV', '')],
  ['微信拍摄图片.jpg', 'image', portalSettings, createChosenFile('wx://tmp/1.jpg', 'image')],
  ['报价.PDF', 'pdf', attachmentSettings, createChosenFile('wx://tmp/1.PDF', 'file', '报价.PDF')],
  ['拍摄图片.gif', 'file', cameraSettings, createChosenFile('wx://tmp/1.gif', 'image')],
])('names a chosen file "%s" and detects its type "%s"', (name, fileType, settings, file) => {
  expect(createChosenRow(file, settings).record).toMatchObject({ original_name: name, fileType, status: 'uploading' })
})

it('allows 50 images and videos, 50 files of any type in the photo field, and any number in the camera field', () => {
  const createRows = (count: number, url: string) =>
    Array.from({ length: count }, () => createRowFromValue({ url, full_url: '' }, attachmentSettings))
  const chosenPhoto = createChosenFile('1.jpg', 'image')
  const photos = createRows(49, '/a.jpg')
  const documents = createRows(50, '/a.pdf')
  expect([
    hasTooMany(photos, [chosenPhoto], attachmentSettings),
    hasTooMany(photos, [chosenPhoto, chosenPhoto], attachmentSettings),
    hasTooMany(photos, [createChosenFile('1.pdf', 'file'), createChosenFile('2.pdf', 'file')], attachmentSettings),
    hasTooMany(documents, [chosenPhoto], attachmentSettings),
    hasTooMany(documents, [chosenPhoto], photoSettings),
    hasTooMany(photos, [chosenPhoto, chosenPhoto], cameraSettings),
  ]).toEqual([false, true, false, false, true, false])
})

it('creates rows for the files of a value, and marks unfinished uploads as failed', () => {
  const restore = (record: object) => createRowFromValue({ url: '', full_url: '', ...record }, attachmentSettings).record
  expect(restore({ id: 7, url: '/f/a.pdf', size: 5 })).toMatchObject({ id: 7, full_url: 'https:///f/a.pdf', fileType: 'pdf', file_size: 5 })
  expect(restore({ url: '/f/a.pdf', full_url: 'cdn.example/a.pdf' }).full_url).toBe('https://cdn.example/a.pdf')
  expect(restore({ url: 'blob:1#.jpg', status: 'uploading' }).status).toBe('error')
  const storedPath = 'wxfile://store_1.jpg'
  expect(restore({ url: storedPath, full_url: storedPath, type: 'image' }))
    .toMatchObject({ full_url: storedPath, type: 'image', saveStatus: 'storage' })
})
