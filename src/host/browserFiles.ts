/**
 * The browser's temporary files by path. Paths end with the file's extension, as on phones, because it determines the
 * file's type and icon.
 */
const files = new Map<string, File>()

const getExtension = (name: string) => /\.\w+$/.exec(name)?.[0] ?? ''

export function createPath(file: File) {
  const path = `${URL.createObjectURL(file)}#${getExtension(file.name)}`
  files.set(path, file)
  return path
}

/** Frees the memory of a file. Its path is invalid afterwards. */
export function releaseFile(path: string) {
  files.delete(path)
  URL.revokeObjectURL(path.split('#')[0])
}

/** Returns the file with this temporary path, or loads it from any other URL. */
export async function loadFile(path: string) {
  const file = files.get(path)
  if (file)
    return file
  const response = await fetch(path)
  if (!response.ok)
    throw new Error(`${response.status} ${path}`)
  const blob = await response.blob()
  return new File([blob], `file${getExtension(path) || blob.type.replace(/.*\//, '.')}`, { type: blob.type })
}
