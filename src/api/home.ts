import type { HomeStatistics } from '@/types/home'
import { post, postOrUndefined } from './endpoint'

export const wechatHome = post<HomeStatistics>('/wechat/home')
export const versionCheck = postOrUndefined<{ version: string }>('/upgrade/version_check')
