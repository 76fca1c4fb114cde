import { expect, it } from 'vitest'
import { siteInfo } from '@/siteInfo'
import { encodeChinese, isOwnPage } from './Helper.urls'

Object.assign(siteInfo, { host: 'https://app.example', documentHost: 'https://docs.example:8443/manual' })

it.each([
  ['https://app.example', true],
  ['HTTPS://APP.example?pre=a', true],
  ['https://docs.example:8443/教程.html?type=video', true],
  ['', false],
  ['//app.example/x', false],
  ['javascript:alert(1)//https://app.example', false],
  ['data:text/html,x', false],
  ['https://evil.example/https://app.example', false],
  ['https://app.example.evil.example', false],
  ['https://app.example@evil.example', false],
  ['https://evil.example\\@app.example/', false],
])('returns whether %s belongs to this deployment: %s', (url, isOwn) => {
  expect(isOwnPage(url)).toBe(isOwn)
})

it('encodes Chinese characters, but not those that are already encoded', () => {
  expect(encodeChinese('https://a.b/教程.html?name=%E5%93%81')).toBe('https://a.b/%E6%95%99%E7%A8%8B.html?name=%E5%93%81')
})
