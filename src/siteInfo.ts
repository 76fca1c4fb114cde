import { reactive } from 'vue'

/** Selects the default settings. Default: "release". */
export type SiteSource = 'release' | 'development' | 'template'

/**
 * URLs, keys and other settings of the build. Only `name`, `qrCodeUrl`, `logoImage` and `qqMapKey` change later, when
 * `loadBranding` has loaded them.
 */
export interface SiteInfo {
  name: string
  version: string
  host: string
  siteRoot: string
  /** Host of the web pages on which customers sign. They aren't part of this app. */
  h5UrlHost?: string
  /** Host of the terms of service and the privacy policy. */
  privateHost?: string
  /** Passed to the terms of service and the privacy policy of a brand. */
  urlPrefix?: string
  documentHost?: string
  iconsRoot: string
  wechatImgRoot: string
  imgRoot: string
  fontRoot: string
  /** Host in the QR codes of devices and products. */
  qrRoot: string
  /** Former host, which older QR codes contain. */
  oldQrRoot?: string
  /** Hosts in the QR codes of production orders. */
  qrHost: string
  produceQrHost?: string
  /** Text that identifies the QR code of a product. */
  singleProductQr: string
  /** Text that identifies the QR code of a device. */
  deviceQr: string
  qqMapKey: string
  /** Whether the mini program contains WeChat's location picker. */
  hasMapPlugin: boolean
  requestSalt: string
  /** Image of the QR code for the official WeChat account. */
  qrCodeUrl: string
  logoImage: string
  /** ID of the enterprise that the app belongs to. 0 if there is none. */
  brandEnterpriseId: number
  /** ID of the agent that the app belongs to. 0 if there is none. */
  agentId: number
  /** "saas", or "private_deployment" if an enterprise runs its own server. */
  versionType?: string
  /** 2: on the vendor's own site, the backend converts positions to addresses, not the Tencent Location Service. */
  useQQMap?: number
  gdMapKey?: string
  /** Host of the AMap web service. */
  gdMapHost: string
  /** An enterprise that has its own mini program for production orders. */
  handover: { enterpriseId: number, appId: string, billUrl: string }
}

type Env = Record<string, string | undefined>

const defaultSettings: Record<SiteSource, Pick<SiteInfo, 'version' | 'useQQMap' | 'versionType'>> = {
  release: { version: '8.10.12.2', useQQMap: 2, versionType: 'saas' },
  development: { version: '8.5.7', useQQMap: 1, versionType: 'saas' },
  template: { version: '7.7.9' },
}

export function buildSiteInfo(env: Env, pageOrigin = ''): SiteInfo {
  const source = (env.VITE_SITE_SOURCE || 'release') as SiteSource
  const host = env.VITE_HOST || pageOrigin
  const folder = env.VITE_BRAND === 'PELLORA-PLX' && source !== 'template' ? 'pellora_weapp' : 'weapp'
  const site: SiteInfo = {
    name: '',
    ...defaultSettings[source],
    host,
    siteRoot: `${host}/api`,
    privateHost: env.VITE_PRIVATE_HOST || host,
    urlPrefix: env.VITE_URL_PREFIX || '',
    documentHost: env.VITE_DOCUMENT_HOST || `${host}/help`,
    iconsRoot: `${host}/${folder}/icons/`,
    wechatImgRoot: `${host}/${folder}/images/`,
    imgRoot: `${host}/img/`,
    fontRoot: `${host}/${folder}/font/`,
    qrRoot: env.VITE_QR_ROOT || '',
    qrHost: env.VITE_QR_HOST || '',
    produceQrHost: env.VITE_PRODUCE_QR_HOST,
    singleProductQr: '/s?',
    deviceQr: '/d?',
    qqMapKey: env.VITE_QQ_MAP_KEY || '',
    hasMapPlugin: Boolean(env.VITE_WEIXIN_MAP_PLUGIN_ID),
    gdMapHost: env.VITE_GD_MAP_HOST || (env.MODE === 'production' ? 'https://restapi.amap.com' : host),
    requestSalt: env.VITE_REQUEST_SALT || '',
    qrCodeUrl: '',
    logoImage: '',
    brandEnterpriseId: Number(env.VITE_BRAND_ENTERPRISE_ID) || 0,
    agentId: Number(env.VITE_AGENT_ID) || 0,
    handover: {
      enterpriseId: Number(env.VITE_HANDOVER_ENTERPRISE_ID) || 0,
      appId: env.VITE_HANDOVER_APP_ID || '',
      billUrl: env.VITE_HANDOVER_BILL_URL || '',
    },
  }
  if (source === 'template')
    return site
  return {
    ...site,
    h5UrlHost: env.VITE_H5_URL_HOST || host,
    oldQrRoot: env.VITE_OLD_QR_ROOT,
    versionType: env.VITE_VERSION_TYPE || site.versionType,
    gdMapKey: env.VITE_GD_MAP_KEY,
  }
}

export const siteInfo = reactive(buildSiteInfo(import.meta.env, typeof location === 'undefined' ? undefined : location.origin))

export const getImageUrl = (name: string) => siteInfo.wechatImgRoot + name

/** Whether this is the vendor's own site, not that of a brand, an agent or a private deployment. */
export const isVendorSite = () => !siteInfo.brandEnterpriseId && !siteInfo.agentId && siteInfo.versionType === 'saas'
