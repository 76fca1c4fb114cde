import { siteInfo } from '@/siteInfo'

/** Whoever has no picture gets one that everybody gets. */
export const avatarOf = (picture?: string | null) => picture || `${siteInfo.wechatImgRoot}default_avatar.png`
