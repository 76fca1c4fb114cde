import { presetUni } from '@uni-helper/unocss-preset-uni'
import { defineConfig } from 'unocss'

export default defineConfig({
  presets: [presetUni({ attributify: false })],
  theme: {
    colors: {
      main: '#00A578',
      page: '#F3F3F3',
      ink: '#323233',
      soft: '#646566',
      faint: '#969799',
      line: '#EBEDF0',
      danger: '#EE0A24',
      warn: '#FF976A',
    },
  },
  shortcuts: {
    'card': 'bg-white rounded-[16rpx] p-[24rpx]',
    'form-card': 'm-[24rpx] bg-white rounded-[16rpx] overflow-hidden',
    'row': 'flex items-center',
    'row-between': 'flex items-center justify-between',
    'text-body': 'text-[28rpx] text-ink',
    'text-title': 'text-[32rpx] text-ink font-bold',
    'text-hint': 'text-[24rpx] text-soft',
    'ellipsis': 'truncate',
    'touch': 'min-h-[80rpx]',
    'btn': 'flex items-center justify-center h-[88rpx] rounded-full text-[32rpx]',
    'btn-main': 'btn bg-main text-white',
    'btn-quiet': 'btn bg-[#f0f0f0] text-[#9a9a9a]',
  },
})
