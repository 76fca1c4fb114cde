/*
 * Reads files of one folder by request path and pairs the content with a type chosen by the file
 * extension.
 */
import { readFile } from 'node:fs/promises'
import { extname, join, resolve, sep } from 'node:path'

const contentTypes: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
}

/** Returns a file of the built app, or undefined if it doesn't exist. */
export async function readStatic(folder: string, path: string) {
  const root = resolve(folder)
  const file = resolve(join(root, path.endsWith('/') ? `${path}index.html` : path))
  // With the root `/app`, the path `/../app2/x` resolves to `/app2/x`. It starts with `/app` but
  // not with `/app/`, so the separator is needed to reject it.
  if (!file.startsWith(root + sep))
    return
  const content = await readFile(file).catch(() => undefined)
  return content && { content, type: contentTypes[extname(file)] ?? 'application/octet-stream' }
}
