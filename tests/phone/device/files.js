/** The phone's storage and files. */

import { callLater } from './common.js'

export const storage = new Map()
/** Data URLs of the phone's files, by path. */
export const files = new Map()
const toRelativePath = path => path.replace(location.origin, '').replace(/^\//, '')
export const getContent = path => files.get(toRelativePath(path))

/**
 * Creates a photo taken in portrait orientation, red at the top and blue at the bottom. Its pixels are stored in
 * landscape format, and its EXIF data contain the rotation. Web views from 2019 ignore the rotation. To simulate them,
 * it is left out if the user agent is such a web view.
 */
export function createPhoto() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 })
  const context = canvas.getContext('2d')
  for (let x = 0; x < 4000; x += 10) {
    for (let y = 0; y < 3000; y += 10) {
      context.fillStyle = `hsl(${x < 2000 ? 0 : 240} 90% ${40 + Math.random() * 20}%)`
      context.fillRect(x, y, 10, 10)
    }
  }
  const [type, content] = canvas.toDataURL('image/jpeg', 0.9).split(',')
  const exifData = `\xFF\xE1\x00\x22Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0${/Chrome\/7/.test(navigator.userAgent) ? '\x01' : '\x06'}\0\0\0\0\0\0`
  return `${type},${btoa(`\xFF\xD8${exifData}${atob(content).slice(2)}`)}`
}

const getSize = path => Math.floor(getContent(path).length * 0.75)

function createFolder(path) {
  return {
    path,
    fullPath: path,
    isDirectory: true,
    createReader: () => ({ readEntries: done => callLater(
      done,
      [...files.keys()].filter(filePath => filePath.slice(0, filePath.lastIndexOf('/')) === path).map(createFile),
    ) }),
    getDirectory: (name, options, done) => callLater(done, createFolder(`${path}/${name}`)),
    getFile: (name, options, done) => callLater(done, {
      fullPath: `${path}/${name}`,
      createWriter: ready => ready({
        seek() {},
        writeAsBinary(data) {
          files.set(`${path}/${name}`, `data:image/${name.endsWith('png') ? 'png' : 'jpeg'};base64,${data}`)
          callLater(() => this.onwrite())
        },
      }),
    }),
  }
}

function createFile(path) {
  return {
    isFile: true,
    fullPath: path,
    copyTo(target, name, done) {
      files.set(`${target.path}/${name}`, getContent(path))
      callLater(done, {})
    },
    remove(done) {
      files.delete(toRelativePath(path))
      callLater(done)
    },
    getMetadata: done => callLater(done, { size: getSize(path), modificationTime: new Date() }),
  }
}

export const io = {
  PRIVATE_DOC: 2,
  convertLocalFileSystemURL: path => path.replace(/^_www/, '').replace(/^_doc/, '/_doc'),
  convertAbsoluteFileSystem: path => path,
  resolveLocalFileSystemURL(path, done, fail) {
    if (getContent(path))
      return callLater(done, createFile(path))
    if (/^_doc(?:\/[^.]*)?$/.test(toRelativePath(path)))
      return callLater(done, createFolder(toRelativePath(path)))
    callLater(fail, { code: 14, message: '文件不存在' })
  },
  requestFileSystem: (type, done) => callLater(done, { root: createFolder('_doc') }),
  /** Returns the size of the stored pixels, before they are rotated. Real phones do the same. */
  getImageInfo({ src, success, fail }) {
    const content = getContent(src) ?? src
    const isRotated = atob(content.split(',')[1]?.slice(0, 200) ?? '').includes('Exif')
    const image = new Image()
    image.onload = () => {
      const size = [image.naturalWidth, image.naturalHeight]
      const [width, height] = isRotated ? size.sort((one, other) => other - one) : size
      success({ width, height, path: src, orientation: isRotated ? 'right' : 'up', type: 'jpg' })
    }
    image.onerror = () => fail({ code: 1, message: '不是图片' })
    image.src = content
  },
  getFileInfo: ({ filePath, success, fail }) =>
    getContent(filePath) ? callLater(success, { size: getSize(filePath) }) : callLater(fail, { code: 14, message: '文件不存在' }),
}

export class Bitmap {
  loadBase64Data(data, done) {
    this.data = data
    callLater(done)
  }

  load(path, done) {
    this.data = getContent(path) ?? path
    callLater(done)
  }

  save(target, options, done) {
    files.set(target, this.data)
    callLater(done, { target, size: getSize(target) })
  }

  toBase64Data() { return this.data }
  clear() {}
}
