import { computed } from 'vue'
import { appSetting, silenceBranding, tencentMapKey } from '@/api/app'
import { createMapClient } from '@/host/mapService'
import type { MapClient } from '@/host/mapService'
import { siteInfo } from '@/siteInfo'
import { globalData } from '@/state/session'
import { isRecord } from '@/utils/request'
import { buildIds } from '@/utils/signed'

/** The Tencent Location Service, by the site's own key until the backend has named one. */
export let mapClient: MapClient = createMapClient(siteInfo.qqMapKey)

const defaultLogo = () => `${siteInfo.wechatImgRoot}/login-logo.png`

/** The picture of the code that leads to the official WeChat account; empty until it is known whose. */
export const accountCode = computed(() => siteInfo.qrCodeUrl && `${siteInfo.qrCodeUrl}?v=${siteInfo.version}`)

const known = { brand: false, mapKey: false }

/** Resolves with whether the backend has answered: also after a refusal the app needs its map key. */
async function loadBrand() {
  const body = await appSetting(buildIds())
  if (body === undefined)
    return false
  // A proxy may have answered in place of the backend.
  const isAnswered = isRecord(body)
  known.brand = isAnswered && body.success !== false
  const brand = body.data
  if (brand?.is_brand === 1) {
    siteInfo.name = brand.enterprise_name || ''
    siteInfo.qrCodeUrl = brand.mp_qrcode ?? ''
    siteInfo.logoImage = brand.logo || defaultLogo()
    globalData.isBrand = true
    mapClient = createMapClient(siteInfo.qqMapKey)
    known.mapKey = true
  }
  else {
    siteInfo.name = 'Orvanta'
    siteInfo.qrCodeUrl = `${siteInfo.imgRoot}/mp_qr_code.jpg`
    siteInfo.logoImage = defaultLogo()
    globalData.isBrand = false
  }
  setTimeout(() => globalData.CallbackFn.splice(0).forEach(run => run()), 1000)
  return isAnswered
}

async function loadMapKey() {
  const answer = await tencentMapKey(buildIds())
  if (!answer)
    return
  siteInfo.qqMapKey = answer.data ?? ''
  mapClient = createMapClient(siteInfo.qqMapKey)
  known.mapKey = true
}

async function loadUnknown() {
  const isAnswered = known.brand || await loadBrand()
  if (isAnswered && !known.mapKey)
    await loadMapKey()
  silenceBranding()
  return known.mapKey
}

let asking: Promise<boolean> | undefined

/**
 * Asks whose app this is, for its name, pictures and map key, unless that is known. Of its failures the person hears
 * once. Resolves with whether the map key is known: whoever lacks it asks here, as the answer at the start may have
 * been lost.
 */
export const loadBranding = () => asking ??= loadUnknown().finally(() => { asking = undefined })
