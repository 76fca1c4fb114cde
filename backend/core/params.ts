import type { Buffer } from 'node:buffer'

export type Params = Record<string, any>

/** Parses the parameters of a request, which are JSON or a form with a file. */
export async function readParams(body: Buffer, contentType = ''): Promise<Params> {
  const parser = new Response(new Uint8Array(body), { headers: { 'content-type': contentType } })
  if (!contentType.startsWith('multipart/'))
    return parser.json().catch(() => ({}))
  const params: Params = {}
  ;(await parser.formData()).forEach((value, name) => { params[name] = value })
  return params
}
