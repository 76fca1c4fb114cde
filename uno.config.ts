import process from 'node:process'
import { presetUni } from '@uni-helper/unocss-preset-uni'
import { defineConfig } from 'unocss'
import { colors } from './src/theme.ts'

/** Converts colors to the syntax with commas, because Chrome 64 and iOS 12.0 support no other. */
function withCommas<Value>(value: Value) {
  return (typeof value === 'string' ? value.replace(/rgb\((\d+) (\d+) (\d+) \/ /g, 'rgba($1, $2, $3, ') : value) as Value
}

/** The height of a page without the title bar and the tab bar, which the browser build renders inside the window. */
const pageHeight = 'calc(var(--screen-height, 100vh) - var(--window-top, 0px) - var(--window-bottom, 0px))'

export default defineConfig({
  presets: [presetUni({ attributify: false })],
  postprocess: ({ entries }) => entries.forEach((entry) => { entry[1] = withCommas(entry[1]) }),
  extendTheme: (theme: any) => {
    theme.preflightBase = Object.fromEntries(Object.entries(theme.preflightBase).map(([name, value]) => [name, withCommas(value)]))
  },
  theme: {
    colors,
  },
  rules: [
    // Breaks a word only if it doesn't fit on a line of its own, also in flex rows. Older web views don't support
    // `overflow-wrap: anywhere`.
    ['break-words', { 'word-break': 'break-word' }],
    // Browsers that don't support `gap` in flex containers use `--gap` for margins, see App.vue. WeChat doesn't
    // support the selector with `*`.
    [/^gap-(x-)?\[(\d+rpx)\]$/, function* ([, x, size], { symbols }) {
      yield { [x ? 'column-gap' : 'gap']: size }
      if (process.env.UNI_PLATFORM !== 'mp-weixin')
        yield { [symbols.selector]: (box: string) => `${box}>*`, '--gap': size }
    }],
    ['safe-bottom', { height: 'env(safe-area-inset-bottom)' }],
    ['h-page', { height: pageHeight }],
    ['min-h-page', { 'min-height': pageHeight }],
  ],
  shortcuts: {
    'card': 'bg-white rounded-[16rpx] p-[24rpx]',
    'form-card': 'm-[24rpx] bg-white rounded-[16rpx] overflow-hidden',
    'row': 'flex items-center',
    'row-between': 'flex items-center justify-between',
    'text-body': 'text-[28rpx] text-ink',
    'text-title': 'text-[32rpx] text-ink font-bold',
    'text-hint': 'text-[24rpx] text-soft',
    'touch': 'min-h-[80rpx]',
    // Extends the touch area of low elements by 10rpx above and below.
    'touch-around': 'relative z-0 after:z-[-1] after:content-empty after:absolute after:inset-x-0 after:inset-y-[-10rpx]',
    // A rotating circle in the text color, for loading states.
    'spinner': 'box-border shrink-0 w-[40rpx] h-[40rpx] rounded-full border-[2px] border-solid border-current border-t-transparent animate-spin',
    'btn': 'flex items-center justify-center box-border h-[88rpx] rounded-full text-[32rpx]',
    'btn-main': 'btn bg-main text-white',
    'btn-quiet': 'btn bg-[#f0f0f0] text-[#9a9a9a]',
  },
})
