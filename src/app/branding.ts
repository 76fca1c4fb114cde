import { computed } from 'vue'
import { loadAppSetting, loadTencentMapKey, silenceBrandingErrors } from '@/api/app'
import { createMapClient } from '@/host/mapService'
import type { MapClient } from '@/host/mapService'
import { siteInfo } from '@/siteInfo'
import { globalData } from '@/state/session'
import { isResponseEnvelope } from '@/utils/request'
import { getBuildIds } from '@/utils/signParams'
import { shareRequest } from '@/utils/timing'

/**
 * Client for the Tencent Location Service, or undefined without an API key. Starts with the key of the build settings.
 * Apps without their own branding then use the key from the backend.
 */
export let mapClient: MapClient = createMapClient(siteInfo.qqMapKey)

const getDefaultLogo = () => `${siteInfo.wechatImgRoot}/login-logo.png`

/** Image of the QR code for the official WeChat account. Empty until the branding has loaded, or if it has none. */
export const officialAccountQrCode = computed(() => siteInfo.qrCodeUrl && `${siteInfo.qrCodeUrl}?v=${siteInfo.version}`)

const isLoaded = { brand: false, mapKey: false }

/**
 * Loads the name and images of the app. Resolves with true if the backend has responded, even with an error, because
 * the map key can then still be loaded.
 */
async function loadNameAndImages() {
  const body = await loadAppSetting(getBuildIds())
  if (body === undefined)
    return false
  // If the body isn't an object, it is from a proxy, for example an HTML error page.
  const hasResponse = isResponseEnvelope(body)
  isLoaded.brand = hasResponse && body.success !== false
  const brand = body.data
  if (brand?.is_brand === 1) {
    siteInfo.name = brand.enterprise_name || ''
    siteInfo.qrCodeUrl = brand.mp_qrcode ?? ''
    siteInfo.logoImage = brand.logo || getDefaultLogo()
    globalData.isBrand = true
    mapClient = createMapClient(siteInfo.qqMapKey)
    isLoaded.mapKey = true
  }
  else {
    siteInfo.name = 'Orvanta'
    siteInfo.qrCodeUrl = `${siteInfo.imgRoot}/mp_qr_code.jpg`
    siteInfo.logoImage = getDefaultLogo()
    globalData.isBrand = false
  }
  setTimeout(() => globalData.CallbackFn.splice(0).forEach(run => run()), 1000)
  return hasResponse
}

async function loadMapKey() {
  const response = await loadTencentMapKey(getBuildIds())
  if (!response)
    return
  siteInfo.qqMapKey = response.data ?? ''
  mapClient = createMapClient(siteInfo.qqMapKey)
  isLoaded.mapKey = true
}

async function loadMissingBranding() {
  const hasResponse = isLoaded.brand || await loadNameAndImages()
  if (hasResponse && !isLoaded.mapKey)
    await loadMapKey()
  silenceBrandingErrors()
  return isLoaded.mapKey
}

/**
 * Loads the app's name, images and map key, unless they are already loaded. Shows an error only the first time.
 * Resolves with whether the map key is loaded. Call it before using `mapClient`, because the request at the start of
 * the app may have failed.
 */
export const loadBranding = shareRequest(loadMissingBranding)
