/** The phone's storage and files. */

import { later } from './common.js'

export const storage = new Map()
/** Data URLs of the phone's files, by path. */
export const files = new Map()
const nameOf = path => path.replace(location.origin, '').replace(/^\//, '')
export const contentOf = path => files.get(nameOf(path))

/**
 * Creates a photo taken in portrait orientation, red at the top and blue at the bottom. Its pixels are stored in
 * landscape format, and its EXIF data contain the rotation. Old web views ignore it, so there the EXIF data contain no
 * rotation.
 */
export function drawPhoto() {
  const sheet = Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 })
  const pen = sheet.getContext('2d')
  for (let x = 0; x < 4000; x += 10) {
    for (let y = 0; y < 3000; y += 10) {
      pen.fillStyle = `hsl(${x < 2000 ? 0 : 240} 90% ${40 + Math.random() * 20}%)`
      pen.fillRect(x, y, 10, 10)
    }
  }
  const [type, content] = sheet.toDataURL('image/jpeg', 0.9).split(',')
  const turned = `\xFF\xE1\x00\x22Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0${/Chrome\/7/.test(navigator.userAgent) ? '\x01' : '\x06'}\0\0\0\0\0\0`
  return `${type},${btoa(`\xFF\xD8${turned}${atob(content).slice(2)}`)}`
}

const sizeOf = path => Math.floor(contentOf(path).length * 0.75)
function folder(path) {
  return {
    path,
    fullPath: path,
    isDirectory: true,
    createReader: () => ({ readEntries: done => later(done, [...files.keys()].filter(name => name.slice(0, name.lastIndexOf('/')) === path).map(file)) }),
    getDirectory: (name, options, done) => later(done, folder(`${path}/${name}`)),
    getFile: (name, options, done) => later(done, {
      fullPath: `${path}/${name}`,
      createWriter: ready => ready({
        seek() {},
        writeAsBinary(data) {
          files.set(`${path}/${name}`, `data:image/${name.endsWith('png') ? 'png' : 'jpeg'};base64,${data}`)
          later(() => this.onwrite())
        },
      }),
    }),
  }
}

function file(path) {
  return {
    isFile: true,
    fullPath: path,
    copyTo(target, name, done) {
      files.set(`${target.path}/${name}`, contentOf(path))
      later(done, {})
    },
    remove(done) {
      files.delete(nameOf(path))
      later(done)
    },
    getMetadata: done => later(done, { size: sizeOf(path), modificationTime: new Date() }),
  }
}

export const io = {
  PRIVATE_DOC: 2,
  convertLocalFileSystemURL: path => path.replace(/^_www/, '').replace(/^_doc/, '/_doc'),
  convertAbsoluteFileSystem: path => path,
  resolveLocalFileSystemURL(path, done, fail) {
    if (contentOf(path))
      return later(done, file(path))
    if (/^_doc(?:\/[^.]*)?$/.test(nameOf(path)))
      return later(done, folder(nameOf(path)))
    later(fail, { code: 14, message: '文件不存在' })
  },
  requestFileSystem: (type, done) => later(done, { root: folder('_doc') }),
  /** Returns the size without the rotation in the EXIF data, like the phone. */
  getImageInfo({ src, success, fail }) {
    const content = contentOf(src) ?? src
    const isTurned = atob(content.split(',')[1]?.slice(0, 200) ?? '').includes('Exif')
    const picture = new Image()
    picture.onload = () => {
      const size = [picture.naturalWidth, picture.naturalHeight]
      const [width, height] = isTurned ? size.sort((one, other) => other - one) : size
      success({ width, height, path: src, orientation: isTurned ? 'right' : 'up', type: 'jpg' })
    }
    picture.onerror = () => fail({ code: 1, message: '不是图片' })
    picture.src = content
  },
  getFileInfo: ({ filePath, success, fail }) => contentOf(filePath) ? later(success, { size: sizeOf(filePath) }) : later(fail, { code: 14, message: '文件不存在' }),
}

export class Bitmap {
  loadBase64Data(data, done) {
    this.data = data
    later(done)
  }

  load(path, done) {
    this.data = contentOf(path) ?? path
    later(done)
  }

  save(target, options, done) {
    files.set(target, this.data)
    later(done, { target, size: sizeOf(target) })
  }

  toBase64Data() { return this.data }
  clear() {}
}
