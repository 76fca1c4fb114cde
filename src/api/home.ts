import { post } from './endpoint'

export const wechatHome = post('/wechat/home')
export const versionCheck = post('/upgrade/version_check')
