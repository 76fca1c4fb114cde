import { colors, mainGradient } from '@/theme'

type ButtonStyle = Readonly<Record<string, string>>

/** Two of these buttons next to each other shrink to fit into the row. */
const wide = { width: '450rpx', height: '88rpx', fontSize: '32rpx', borderRadius: '20rpx' }

export const mainBtn: ButtonStyle = { ...wide, color: '#fff', background: mainGradient, border: 'none' }
export const secondaryBtn: ButtonStyle = { ...wide, color: '#9a9a9a', background: '#f0f0f0', border: 'none' }
export const hollowOutBtn: ButtonStyle = { ...secondaryBtn, background: 'none', border: '1px solid #dcdcdc' }
export const mainSmallBtn: ButtonStyle = { ...mainBtn, width: '225rpx' }

const compact = { ...mainBtn, height: '60rpx', fontSize: '28rpx', borderRadius: '30rpx', margin: '0' }
export const borderRadiusBtnTwo: ButtonStyle = { ...compact, width: '120rpx' }
export const borderRadiusBtnFour: ButtonStyle = { ...compact, width: '180rpx' }

export const yellowSmallBtn: ButtonStyle = { color: '#fff', background: '#fd8a25', border: 'none', height: '60rpx', margin: '0' }
export const imgBtn: ButtonStyle = { color: '#fff', background: '#FEA35C', border: 'none' }

export const borderRadiusBtn: ButtonStyle = { borderRadius: '20rpx' }
export const fontSizeBtn: ButtonStyle = { ...borderRadiusBtn, fontSize: '26rpx' }
export const popupBtn: ButtonStyle = { ...borderRadiusBtn, width: '560rpx' }

export const moreBtn: ButtonStyle = { textAlign: 'center' }
export const noneBtn: ButtonStyle = { color: colors.main, background: 'none', border: 'none' }

export const btnOutStyle: ButtonStyle = { color: '#646566', background: '#fff' }
export const btnOutStyleActive: ButtonStyle = { color: '#fff', background: 'linear-gradient(to right, #fea35c, #fd8a25)' }
