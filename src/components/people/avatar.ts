import { siteInfo } from '@/siteInfo'

/** Returns the URL of the avatar, or of the default avatar if the user has none. */
export const getAvatarUrl = (url?: string | null) => url || `${siteInfo.wechatImgRoot}default_avatar.png`
