import childProcess from 'node:child_process'
import { cpSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join, resolve } from 'node:path'
import process from 'node:process'
import { checkBuild } from '../checkBuild'

const require = createRequire(import.meta.url)
const globals = globalThis as any

const buildFolder = process.env.MP_DIR || 'dist/build/mp-weixin'
const root = resolve('dist/mp-simulate')

// WeChat's compiler gets its arguments in a file, because Windows limits a command to 32,767 characters.
const { spawnSync } = childProcess
Object.assign(childProcess, {
  spawnSync(command: string, args: string[], options: object) {
    writeFileSync(join(root, 'arguments.txt'), args.join('\n'))
    return spawnSync(command, ['--config-path', 'arguments.txt'], options)
  },
})

let isCopied = false

/**
 * Files of a component that renders the result of `wx.openData`. It replaces WeCom's component for names, which belongs
 * to a plug-in.
 */
const openData = {
  '.js': `Component({
    properties: { type: String, corpid: String, openid: String },
    observers: { 'type, corpid, openid'(...values) { this.setData({ name: wx.openData(...values) }) } },
  })`,
  '.json': '{"component":true}',
  '.wxml': '<text>{{name}}</text>',
}

/**
 * Copies the build and adapts it to the simulator, which supports neither global components nor plug-ins and needs
 * CommonJS scripts.
 */
function copyBuild() {
  if (isCopied)
    return
  isCopied = true
  checkBuild(buildFolder)
  rmSync(root, { recursive: true, force: true })
  // Without a filter, Node.js crashes on Windows if the path contains Chinese characters (nodejs/node#54476).
  cpSync(buildFolder, root, { recursive: true, filter: () => true })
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

/** Returns the templates of all pages and components, with their file names. */
export function views(): [file: string, text: string][] {
  const files = readdirSync(buildFolder, { recursive: true, encoding: 'utf8' }).filter(name => name.endsWith('.wxml'))
  return files.map(file => [file, readFileSync(join(buildFolder, file), 'utf8')])
}

/** Returns the routes of all pages in the build. */
export function routes(): string[] {
  const { pages, subPackages } = JSON.parse(readFileSync(join(buildFolder, 'app.json'), 'utf8'))
  return [
    ...pages,
    ...subPackages.flatMap((subPackage: { root: string, pages: string[] }) => subPackage.pages.map(page => `${subPackage.root}/${page}`)),
  ]
}

/** Opens a page in the simulator. `wxFunctions` replaces functions of `wx`. */
export function openPage(route: string, wxFunctions: object = {}) {
  copyBuild()
  const simulate = require('miniprogram-simulate')
  Object.assign(globals.wx, wxFunctions)
  globals.App = (options: any) => { globals.theApp = options }
  globals.Page = () => {}
  // Otherwise the MD5 library would try to load Node modules.
  globals.JS_MD5_NO_NODE_JS = true
  globals.getApp = () => globals.theApp
  globals.getCurrentPages ??= () => []
  require(join(root, 'app.js'))
  const id = simulate.load(join(root, route), 'page', { compiler: 'official', rootPath: root, compilerOptions: { maxBuffer: 2 ** 26 } })
  const page = simulate.render(id)
  // Unlike phones, `page.attach` would call `ready` before the page has been drawn.
  document.body.append(page.dom)
  page.parentNode = document.body
  require('miniprogram-exparser').Element.pretendAttached(page._exparserNode)
  setTimeout(finishDrawing, 0, page)
  return page
}

const knownComponents = new WeakSet<object>()

/** Returns the components that have been added since the last call. */
function findNewComponents(page: object) {
  const { Component } = require('miniprogram-exparser')
  const found: any[] = []
  const visitNode = (node: any) => {
    if (node instanceof Component) {
      if (node.shadowRoot)
        visitNode(node.shadowRoot)
      if (!knownComponents.has(node))
        found.push(node)
      knownComponents.add(node)
    }
    node.childNodes?.forEach(visitNode)
  }
  visitNode((page as any)._exparserNode)
  return found
}

/** Calls `ready` on new components. The simulator doesn't do this. */
export const finishDrawing = (page: object) => findNewComponents(page).forEach(component => component.triggerLifeTime('ready'))

/** Taps the last element with exactly this text. If such elements are nested, it is the innermost one. */
export function tap(page: { dom: Element }, text: string) {
  const element = [...page.dom.querySelectorAll('*')].findLast(({ textContent }) => textContent?.trim() === text)
  if (!element)
    throw new Error(`No element with the text "${text}"`)
  touch(element)
}

let touchCount = 0

/** Taps an element. Each tap has its own position `x`, because the app ignores double taps. */
export function touch(element: Element, x = ++touchCount * 100) {
  const changedTouches = [{ pageX: x, pageY: 0 }]
  element.dispatchEvent(Object.assign(new Event('touchstart', { bubbles: true }), { touches: changedTouches, changedTouches }))
  element.dispatchEvent(Object.assign(new Event('touchend', { bubbles: true }), { touches: [], changedTouches }))
}

/** Triggers an event of a built-in component. */
export function emitEvent(element: Element, event: string, detail: object) {
  require('miniprogram-exparser').triggerEvent((element as any).__wxElement, event, detail)
}

/** Enters text into a built-in input. */
export const type = (input: Element, value: string) => emitEvent(input, 'input', { value })

/** Triggers the event for the end of the page's scroll area. */
export const scrollToEnd = (page: { dom: Element }) => emitEvent(page.dom.querySelector('wx-scroll-view')!, 'scrolltolower', {})

/**
 * Returns the data of the component that has rendered a built-in element, because the simulator doesn't store the
 * element's properties.
 */
export const drawnWith = (element: Element) => Object.values((element as any).__wxElement.ownerShadowRoot.getHostNode().data)
