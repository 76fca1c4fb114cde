import type { HomeStatistics } from '@/types/home'
import { post } from './endpoint'

export const wechatHome = post<HomeStatistics>('/wechat/home')
export const versionCheck = post<{ version: string }>('/upgrade/version_check')
