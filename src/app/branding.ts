import { computed } from 'vue'
import { appSetting, tencentMapKey } from '@/api/app'
import { createMapClient } from '@/host/mapService'
import type { MapClient } from '@/host/mapService'
import { siteInfo } from '@/siteInfo'
import { globalData } from '@/state/session'
import { buildIds } from '@/utils/signed'

/** The Tencent Location Service, once its key is known. */
export let mapClient: MapClient

const defaultLogo = () => `${siteInfo.wechatImgRoot}/login-logo.png`

/** The picture of the code that leads to the official WeChat account; empty until it is known whose. */
export const accountCode = computed(() => siteInfo.qrCodeUrl && `${siteInfo.qrCodeUrl}?v=${siteInfo.version}`)

/** Asks whose app this is: its name, pictures and map key. */
export function loadBranding() {
  appSetting(buildIds(), (body) => {
    const brand = body?.data
    if (brand?.is_brand === 1) {
      siteInfo.name = brand.enterprise_name || ''
      siteInfo.qrCodeUrl = brand.mp_qrcode ?? ''
      siteInfo.logoImage = brand.logo || defaultLogo()
      globalData.isBrand = true
      mapClient = createMapClient(siteInfo.qqMapKey)
    }
    else {
      siteInfo.name = 'Orvanta'
      siteInfo.qrCodeUrl = `${siteInfo.imgRoot}/mp_qr_code.jpg`
      siteInfo.logoImage = defaultLogo()
      globalData.isBrand = false
      tencentMapKey(buildIds()).then((answer) => {
        if (!answer)
          return
        siteInfo.qqMapKey = answer.data ?? ''
        mapClient = createMapClient(siteInfo.qqMapKey)
      })
    }
    setTimeout(() => globalData.CallbackFn.splice(0).forEach(run => run()), 1000)
  })
}
