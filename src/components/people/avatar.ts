import { siteInfo } from '@/siteInfo'

/** Returns the URL of the avatar, or of the default avatar if the user has none. */
export const avatarOf = (picture?: string | null) => picture || `${siteInfo.wechatImgRoot}default_avatar.png`
