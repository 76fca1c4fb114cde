import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { checkSettings } from '../tools/settings'
import { buildSiteInfo } from './siteInfo'

const env = { VITE_HOST: 'https://a.example', VITE_REQUEST_SALT: 'salt' }

it('derives the site settings from VITE_SITE_SOURCE and VITE_BRAND', () => {
  expect(buildSiteInfo(env)).toMatchObject({
    siteRoot: 'https://a.example/api',
    iconsRoot: 'https://a.example/weapp/icons/',
    versionType: 'saas',
    useQQMap: 2,
    brandEnterpriseId: 0,
  })
  const second = buildSiteInfo({ ...env, VITE_BRAND: 'PELLORA-PLX' })
  expect([second.fontRoot, second.imgRoot]).toEqual(['https://a.example/pellora_weapp/font/', 'https://a.example/img/'])
  const template = buildSiteInfo({ ...env, VITE_BRAND: 'PELLORA-PLX', VITE_SITE_SOURCE: 'template' })
  expect(template.iconsRoot).toBe('https://a.example/weapp/icons/')
  expect(template.versionType).toBeUndefined()
})

it('rejects a release build with missing settings, and names them', () => {
  expect(() => checkSettings('production', env)).toThrow(/VITE_QR_ROOT/)
  expect(() => checkSettings('production', env)).not.toThrow(/VITE_REQUEST_SALT/)
  expect(() => checkSettings('production', env)).not.toThrow(/WEIXIN/)
  expect(() => checkSettings('production', env, 'mp-weixin')).toThrow(/VITE_WEIXIN_APP_ID/)
  expect(() => checkSettings('production', env, 'app')).toThrow(/VITE_PHONE_APP_ID/)
  expect(() => checkSettings('test', {})).not.toThrow()
})

it('rejects a release build with malformed URLs, or with http URLs outside of a private network', () => {
  const complete = Object.fromEntries(readFileSync('.env.development', 'utf8')
    .match(/^VITE_\w+/gm)!
    .map(name => [name, /QR_(?:ROOT|HOST)/.test(name) ? 'a.example' : 'https://a.example']))
  expect(() => checkSettings('production', complete)).not.toThrow()
  expect(() => checkSettings('production', { ...complete, VITE_SITE_SOURCE: 'development' })).toThrow('VITE_SITE_SOURCE')
  for (const invalidUrl of ['https://a.example/', 'a.example', ' https://a.example'])
    expect(() => checkSettings('production', { ...complete, VITE_HOST: invalidUrl }), invalidUrl).toThrow('VITE_HOST')
  expect(() => checkSettings('production', { ...complete, VITE_QR_ROOT: 'https://a.example' })).toThrow('VITE_QR_ROOT')
  expect(() => checkSettings('production', { ...complete, VITE_PHONE_WEIXIN_LINK: 'https://a.example/app/' })).not.toThrow()
  expect(() => checkSettings('production', { ...complete, VITE_PHONE_WEIXIN_LINK: 'a.example/app/' })).toThrow('VITE_PHONE_WEIXIN_LINK')
  for (const name of ['VITE_HOST', 'VITE_PRIVATE_HOST', 'VITE_GD_MAP_HOST']) {
    const insecure = { ...complete, [name]: 'HTTP://a.example' }
    expect(() => checkSettings('production', insecure)).toThrow(name)
    expect(() => checkSettings('production', { ...insecure, VITE_PRIVATE_NETWORK: '1' })).not.toThrow()
  }
})

it('lists every setting of the app in .env.development', () => {
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => /(?<!\.test)\.(?:ts|vue)$/.test(file))
  const settings = new Set(sources.flatMap(file => readFileSync(`src/${file}`, 'utf8').match(/VITE_\w+/g) ?? []))
  const example = readFileSync('.env.development', 'utf8')
  expect([...settings].filter(name => !example.includes(`\n${name}=`))).toEqual([])
  expect(settings.size).toBeGreaterThan(20)
})
