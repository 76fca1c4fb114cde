import { expect, it } from 'vitest'
import type { ChosenFile } from '@/host/media'
import { attachmentFace, photoFace, portalFace, shotFace } from './fileFaces'
import { chosenRow, isTooMany, storedRow } from './fileRow'

const chosen = (url: string, type: ChosenFile['type'], name?: string): ChosenFile => ({ url, type, size: 1, name })

it.each([
  [attachmentFace, chosen('wx://tmp/1.jpeg', 'image'), '拍摄图片.jpeg', 'image'],
  [attachmentFace, chosen('wx://tmp/1', 'image'), '拍摄图片.png', 'file'],
  [attachmentFace, chosen('wx://tmp/1.MOV', ''), '拍摄视频.mp4', 'video'],
  [portalFace, chosen('wx://tmp/1.jpg', 'image'), '微信拍摄图片.jpg', 'image'],
  [attachmentFace, chosen('wx://tmp/1.PDF', 'file', '报价.PDF'), '报价.PDF', 'pdf'],
  [shotFace, chosen('wx://tmp/1.gif', 'image'), '拍摄图片.gif', 'file'],
])('detects the type of a chosen file and gives it a name (%#)', (face, file, name, kind) => {
  expect(chosenRow(file, face).record).toMatchObject({ original_name: name, fileType: kind, status: 'uploading' })
})

it('allows 50 images and videos, and in the photo field 50 files of any type', () => {
  const rows = (count: number, url: string) => Array.from({ length: count }, () => storedRow({ url, full_url: '' }, attachmentFace))
  const picture = chosen('1.jpg', 'image')
  const pictures = rows(49, '/a.jpg')
  const documents = rows(50, '/a.pdf')
  expect([
    isTooMany(pictures, [picture], attachmentFace),
    isTooMany(pictures, [picture, picture], attachmentFace),
    isTooMany(pictures, [chosen('1.pdf', 'file'), chosen('2.pdf', 'file')], attachmentFace),
    isTooMany(documents, [picture], attachmentFace),
    isTooMany(documents, [picture], photoFace),
    isTooMany(pictures, [picture, picture], shotFace),
  ]).toEqual([false, true, false, false, true, false])
})

it('creates rows for stored files, and marks unfinished uploads as failed', () => {
  const take = (record: object) => storedRow({ url: '', full_url: '', ...record }, attachmentFace).record
  expect(take({ id: 7, url: '/f/a.pdf', size: 5 })).toMatchObject({ id: 7, full_url: 'https:///f/a.pdf', fileType: 'pdf', file_size: 5 })
  expect(take({ url: '/f/a.pdf', full_url: 'cdn.example/a.pdf' }).full_url).toBe('https://cdn.example/a.pdf')
  expect(take({ url: 'blob:1#.jpg', status: 'uploading' }).status).toBe('error')
  const kept = 'wxfile://store_1.jpg'
  expect(take({ url: kept, full_url: kept, type: 'image' })).toMatchObject({ full_url: kept, type: 'image', saveStatus: 'storage' })
})
