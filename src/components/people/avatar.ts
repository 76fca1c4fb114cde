import { siteInfo } from '@/siteInfo'
import { toThumbnail } from '@/utils/thumbnail'

/** Returns the URL of the avatar, or of the default avatar if the user has none. */
export const getAvatarUrl = (url?: string | null) => url ? toThumbnail(url) : `${siteInfo.wechatImgRoot}default_avatar.png`
