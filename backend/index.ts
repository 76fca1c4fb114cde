import { Buffer } from 'node:buffer'
import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { IncomingMessage, ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import type { ResponseEnvelope } from '../src/types/common'
import type { Params } from './core/params'
import { Context } from './core/context'
import { getFileHeaders } from './core/files'
import { renderMap, respondAsMapService } from './core/mapService'
import { readParams } from './core/params'
import { respond } from './core/protocol'
import { readStatic } from './core/staticFiles'
import { getWebPage } from './core/webPages'
import { originPlaceholder, renderImage } from './images/index'
import { seed } from './records'

interface BackendOptions {
  salt: string
  /** Password of all accounts. */
  password: string
  /** Folder with the built browser app, which is then served from the same origin. Default: none. */
  staticDir?: string
  /** Receives log lines, such as SMS codes and rejected requests. Default: they are dropped. */
  print?: (line: string) => void
}

/** A simulated failure. If only `delay` is set, the normal response is sent late. */
interface Fault {
  envelope?: Partial<ResponseEnvelope>
  status?: number
  /** Text of the response. Only used together with `status`. */
  body?: string
  /** Closes the connection in the middle of the response. */
  cut?: boolean
  /** Also executes the operation, as if only its response was lost. */
  isDone?: boolean
  /** In ms. */
  delay?: number
  /** Delays the response until this promise has resolved. */
  until?: Promise<void>
}

export function createBackend({ salt, password, staticDir, print = () => {} }: BackendOptions) {
  const faults = new Map<string, Fault[]>()
  const releaseFunctions: (() => void)[] = []
  const calls: { path: string, params: Params }[] = []
  let store = seed(password)
  let sendsNull = false

  async function respondWith(
    run: (path: string, params: Params) => object,
    request: IncomingMessage,
    response: ServerResponse,
    path: string,
    params: Params,
  ) {
    calls.push({ path, params })

    const fault = faults.get(path)?.shift()
    if (fault?.delay)
      await wait(fault.delay)
    await fault?.until
    if (fault?.isDone)
      await run(path, params)
    if (fault?.cut) {
      // Send the start of a response. If browsers receive nothing at all, they silently send the request again.
      response.writeHead(200, { ...corsHeaders, 'Content-Length': 100 }).write('{')
      return void setTimeout(() => request.socket.destroy(), 20)
    }
    if (fault?.status)
      return send(response, fault.status, { 'Content-Type': 'text/plain; charset=utf-8' }, fault.body ?? '')

    const envelope: Partial<ResponseEnvelope> = fault?.envelope ?? await run(path, params)
    if (envelope.success === false)
      print(`${path}: ${envelope.msg}`)
    send(
      response,
      200,
      { 'Content-Type': 'application/json; charset=utf-8' },
      JSON.stringify(sendsNull ? replaceWithNull(path, envelope) : envelope, formatAmount)
        .replaceAll(originPlaceholder, getOrigin(request)),
    )
  }

  const executeOperation = (path: string, params: Params) => respond(new Context(store, path, params, print), salt)

  async function handle(request: IncomingMessage, response: ServerResponse) {
    const { pathname, searchParams } = new URL(request.url ?? '/', 'http://localhost')
    const path = decodeURIComponent(pathname)
    if (request.method === 'OPTIONS')
      return send(response, 204)
    if (path.startsWith('/api/')) {
      return respondWith(
        executeOperation,
        request,
        response,
        path.slice(4),
        await readParams(await readBody(request), request.headers['content-type']),
      )
    }
    if (path === '/v3/staticmap')
      return send(response, 200, { 'Content-Type': 'image/svg+xml' }, renderMap(Object.fromEntries(searchParams)))
    if (path.startsWith('/v3/'))
      return respondWith(respondAsMapService, request, response, path, Object.fromEntries(searchParams))

    // One brand of the app loads images and fonts from `pellora_weapp` instead of `weapp`, see `src/siteInfo.ts`.
    const [, asset] = path.match(/^\/(?:(?:pellora_)?weapp\/(?:icons|images)|img)\/(.+)$/) ?? []
    if (asset)
      return send(response, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' }, renderImage(asset))
    // Production servers have commercial fonts, which aren't in this repository. The icon font replaces them.
    if (/^\/(?:pellora_)?weapp\/font\//.test(path))
      return send(response, 200, { 'Content-Type': 'font/woff' }, await readFile('src/components/icon/glyphs.woff'))
    const file = store.file.find(file => file.path === path)
    if (file)
      return send(response, 200, getFileHeaders(path), file.content)
    const page = getWebPage(path)
    if (page)
      return send(response, 200, { 'Content-Type': 'text/html; charset=utf-8' }, page)
    const builtFile = staticDir && await readStatic(staticDir, path)
    if (builtFile) {
      // Names of files in /assets/ contain a hash of the content, so browsers can cache them forever.
      return send(
        response,
        200,
        { 'Content-Type': builtFile.type, ...path.startsWith('/assets/') && { 'Cache-Control': 'max-age=31536000, immutable' } },
        builtFile.content,
      )
    }
    send(response, 404, { 'Content-Type': 'text/plain; charset=utf-8' }, `Not found: ${path}`)
  }

  const server = createServer((request, response) => {
    handle(request, response).catch((reason) => {
      console.error(request.url, reason)
      send(response, 500, { 'Content-Type': 'text/plain; charset=utf-8' }, String(reason))
    })
  })

  return {
    /** Requests to the API and the map service since the start or the last `reset`, oldest first. */
    calls,
    /** All records. Tests may read and change them. */
    get store() { return store },
    /** Sign-in data of the first user, who has all permissions. */
    get account() { return { mobile: store.user[0].mobile!, password } },
    /** Returns the sign-in data of the user with this name. */
    accountOf: (name: string) => ({ mobile: store.user.find(({ real_name }) => real_name === name)!.mobile!, password }),
    /** Simulates a failure for the next requests to this path. */
    next(path: string, fault: Fault, times = 1) {
      faults.set(path, [...faults.get(path) ?? [], ...Array.from({ length: times }, () => fault)])
    },
    /** Like `next`, but the responses aren't sent before `release`. */
    hold(path: string, fault: Fault = {}, times = 1) {
      this.next(path, { ...fault, until: new Promise((resolve) => { releaseFunctions.push(resolve) }) }, times)
    },
    /** Sends the responses that `hold` delays, also those to requests that haven't arrived yet. */
    release() { releaseFunctions.splice(0).forEach(release => release()) },
    /**
     * From now on, responses contain null instead of empty strings and lists, as can happen in production. In detail
     * responses, all nested records and lists are null.
     */
    sayNull() { sendsNull = true },
    reset() {
      store = seed(password)
      sendsNull = false
      faults.clear()
      calls.length = 0
    },
    /** Port 0 selects a free port. Resolves with the URL. */
    async listen(port = 0, host = '127.0.0.1') {
      await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, host, resolve))
      return `http://${host === '0.0.0.0' ? '127.0.0.1' : host}:${(server.address() as AddressInfo).port}`
    },
    async close() {
      server.closeAllConnections()
      await new Promise(resolve => server.close(resolve))
    },
  }
}

export type Backend = ReturnType<typeof createBackend>

/**
 * JSON replacer that formats amounts as strings with at least two decimals, like the production backend. Amounts are
 * numbers whose key ends in "money" or "advance", except for `is_advance`.
 */
function formatAmount(key: string, value: unknown) {
  return typeof value === 'number' && /(?:money|(?<!is_)advance)$/.test(key)
    ? String(value).replace(/^(-?\d+)(\.\d)?$/, (_, whole, tenths = '.0') => `${whole}${tenths}0`)
    : value
}

const isRecord = (data: unknown): data is object => Boolean(data) && typeof data === 'object' && !Array.isArray(data)
const isEmpty = (value: unknown) => value === '' || (Array.isArray(value) && !value.length)

/** Replaces empty strings and lists with null. In detail responses, also replaces all nested records and lists. */
function replaceWithNull(path: string, envelope: Partial<ResponseEnvelope>) {
  const data = path.endsWith('/detail') && isRecord(envelope.data)
    ? Object.fromEntries(Object.entries(envelope.data).map(([key, value]) => [key, typeof value === 'object' ? null : value]))
    : envelope.data
  return JSON.parse(JSON.stringify({ ...envelope, data }), (_key, value) => isEmpty(value) ? null : value)
}

async function readBody(request: IncomingMessage) {
  const parts: Buffer[] = []
  for await (const part of request)
    parts.push(part)
  return Buffer.concat(parts)
}

const getOrigin = (request: IncomingMessage) => `${request.headers['x-forwarded-proto'] ?? 'http'}://${request.headers.host}`

/** CORS headers, because phones and WeChat DevTools send requests from another origin. */
const corsHeaders = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Headers': '*',
  'Access-Control-Expose-Headers': 'Date',
}

function send(response: ServerResponse, status: number, headers: Record<string, string> = {}, body?: string | Buffer) {
  response.writeHead(status, { ...corsHeaders, ...headers }).end(body)
}
