/**
 * What the browser has in place of temporary files. Their paths end in the file's extension,
 * as those of phones do: kinds and icons are told by it.
 */
const files = new Map<string, File>()

const extensionOf = (name: string) => /\.\w+$/.exec(name)?.[0] ?? ''

export function pathOf(file: File) {
  const path = `${URL.createObjectURL(file)}#${extensionOf(file.name)}`
  files.set(path, file)
  return path
}

/** Gives the room of a file back: its path leads nowhere any more. */
export function forget(path: string) {
  files.delete(path)
  URL.revokeObjectURL(path.split('#')[0])
}

/** The file behind a path of this page, or behind any other address that the browser can read. */
export async function fileAt(path: string) {
  const file = files.get(path)
  if (file)
    return file
  const answer = await fetch(path)
  if (!answer.ok)
    throw new Error(`${answer.status} ${path}`)
  const blob = await answer.blob()
  return new File([blob], `file${extensionOf(path) || blob.type.replace(/.*\//, '.')}`, { type: blob.type })
}
