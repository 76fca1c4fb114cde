import { siteInfo } from '@/siteInfo'
import { globalData } from '@/state/session'

/** Opens the terms of service or the privacy policy. Both contain the brand's name, if the app belongs to a brand. */
export function openAgreement(kind: 'serviceTerms' | 'privacyPolicy') {
  const page = `${siteInfo.privateHost}/${kind}`
  const brand = globalData.isBrand
    ? `?pre=${encodeURIComponent(siteInfo.urlPrefix ?? '')}&name=${encodeURIComponent(siteInfo.name)}`
    : ''
  uni.navigateTo({ url: `/packageSetting/Helper?url=${encodeURIComponent(page + brand)}` })
}
