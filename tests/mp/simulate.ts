import { cpSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join, resolve } from 'node:path'
import process from 'node:process'

const require = createRequire(import.meta.url)
const platform = globalThis as any

const built = process.env.MP_DIR || 'dist/build/mp-weixin'
const root = resolve('dist/mp-simulate')

let isPrepared = false

/** WeCom's element for names stands in for the plug-in's: `wx.openData` says what it draws. */
const openData = {
  '.js': `Component({
    properties: { type: String, corpid: String, openid: String },
    observers: { 'type, corpid, openid'(...asked) { this.setData({ name: wx.openData(...asked) }) } },
  })`,
  '.json': '{"component":true}',
  '.wxml': '<text>{{name}}</text>',
}

/** A copy of the build as the simulator wants it: it knows no global components and no plug-ins, and its scripts are CommonJS. */
function prepare() {
  if (isPrepared)
    return
  isPrepared = true
  rmSync(root, { recursive: true, force: true })
  cpSync(built, root, { recursive: true })
  writeFileSync(join(root, 'package.json'), '{"type":"commonjs"}')
  Object.entries(openData).forEach(([extension, text]) => writeFileSync(join(root, `openData${extension}`), text))
  const { usingComponents } = JSON.parse(readFileSync(join(root, 'app.json'), 'utf8'))
  for (const file of readdirSync(root, { recursive: true, encoding: 'utf8' }).filter(name => name.endsWith('.json'))) {
    const path = join(root, file)
    const json = JSON.parse(readFileSync(path, 'utf8').replace('plugin://contactPlugin/ww-open-data', '/openData'))
    if (file !== 'app.json' && 'usingComponents' in json)
      writeFileSync(path, JSON.stringify({ ...json, usingComponents: { ...usingComponents, ...json.usingComponents } }))
  }
}

/** The views of all pages and components as WeChat gets them, by file. */
export function views(): [file: string, text: string][] {
  const files = readdirSync(built, { recursive: true, encoding: 'utf8' }).filter(name => name.endsWith('.wxml'))
  return files.map(file => [file, readFileSync(join(built, file), 'utf8')])
}

/** Every page of the build. */
export function routes(): string[] {
  const { pages, subPackages } = JSON.parse(readFileSync(join(built, 'app.json'), 'utf8'))
  return [...pages, ...subPackages.flatMap((pack: { root: string, pages: string[] }) => pack.pages.map(page => `${pack.root}/${page}`))]
}

/** `device` stands in for calls of the platform that the page makes while it opens. */
export function openPage(route: string, device: object = {}) {
  prepare()
  const simulate = require('miniprogram-simulate')
  Object.assign(platform.wx, device)
  platform.App = (options: any) => { platform.theApp = options }
  platform.Page = () => {}
  // The signing library would take this for Node and ask for its modules.
  platform.JS_MD5_NO_NODE_JS = true
  platform.getApp = () => platform.theApp
  platform.getCurrentPages ??= () => []
  require(join(root, 'app.js'))
  const id = simulate.load(join(root, route), 'page', { compiler: 'official', rootPath: root, compilerOptions: { maxBuffer: 2 ** 26 } })
  const page = simulate.render(id)
  page.attach(document.body)
  newComponents(page)
  return page
}

const known = new WeakSet<object>()

/** Those that have come since the page was opened, or since the last call. */
function newComponents(page: object) {
  const { Component } = require('miniprogram-exparser')
  const found: any[] = []
  const look = (node: any) => {
    if (node instanceof Component) {
      if (node.shadowRoot)
        look(node.shadowRoot)
      if (!known.has(node))
        found.push(node)
      known.add(node)
    }
    node.childNodes?.forEach(look)
  }
  look((page as any)._exparserNode)
  return found
}

/** Tells components that they have been drawn, which the simulator does for the first ones only. */
export const finishDrawing = (page: object) => newComponents(page).forEach(component => component.triggerLifeTime('ready'))

/** A finger on the innermost element with this text. */
export function tap(page: { dom: Element }, text: string) {
  const element = [...page.dom.querySelectorAll('*')].findLast(({ textContent }) => textContent?.trim() === text)
  if (!element)
    throw new Error(`There is no "${text}" to tap.`)
  touch(element)
}

export function touch(element: Element) {
  const changedTouches = [{ pageX: 0, pageY: 0 }]
  element.dispatchEvent(Object.assign(new Event('touchstart', { bubbles: true }), { touches: changedTouches, changedTouches }))
  element.dispatchEvent(Object.assign(new Event('touchend', { bubbles: true }), { touches: [], changedTouches }))
}

/** What a built-in element tells the page. */
function tell(element: Element, event: string, detail: object) {
  require('miniprogram-exparser').triggerEvent((element as any).__wxElement, event, detail)
}

/** Types into an input of the built-in kind. */
export const type = (input: Element, value: string) => tell(input, 'input', { value })

/** Scrolls down where the page's rows scroll. */
export const scrollToEnd = (page: { dom: Element }) => tell(page.dom.querySelector('wx-scroll-view')!, 'scrolltolower', {})

/** What its component has given a built-in element, among other things: the simulator's elements keep no properties. */
export const drawnWith = (element: Element) => Object.values((element as any).__wxElement.ownerShadowRoot.getHostNode().data)
