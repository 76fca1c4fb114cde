import { expect, it, vi } from 'vitest'
import { isAppBrowser } from './system'

const iPhone = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko)'

function getAndroid(device: string) {
  return `Mozilla/5.0 (Linux; Android 12; ${device}) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/107.0.0.0 Mobile Safari/537.36`
}

it.each([
  ['WeChat on Android', `${getAndroid('V2049A; wv')} MicroMessenger/8.0.47`, true],
  ['WeChat on an iPhone', `${iPhone} Mobile/15E148 MicroMessenger/8.0.47`, true],
  ['DingTalk on Android', `${getAndroid('V2049A')} AliApp(DingTalk/7.5.0)`, true],
  ['Feishu on an iPhone', `${iPhone} Version/17.4 Mobile/15E148 Safari/604.1 Lark/7.24.10`, true],
  ['another app on an iPhone', `${iPhone} Mobile/15E148`, true],
  ['another app on Android', getAndroid('V2049A; wv'), true],
  ['Chrome', getAndroid('V2049A'), false],
  ['the browser of Vivo phones', `${getAndroid('V2049A; wv')} VivoBrowser/20.1.0.0`, false],
  ['Safari', `${iPhone} Version/17.4 Mobile/15E148 Safari/604.1`, false],
])('recognizes %s', (_, userAgent, isApp) => {
  vi.stubGlobal('navigator', { userAgent })
  expect(isAppBrowser()).toBe(isApp)
})
