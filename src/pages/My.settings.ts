interface SettingsRow {
  label: string
  type: string
  url: string
  image: string
  /** Hidden in branded apps and private deployments, because these entries are about the vendor's own service. */
  isVendorService?: boolean
}

const getHelpUrl = (pageUrl: string) => `/packageSetting/Helper?url=${pageUrl}`

/** Returns the entries of the "My" page. `documentUrl` is the URL of the documentation. */
export function createSettings(documentUrl = ''): SettingsRow[] {
  return [
    {
      label: '视频教程',
      type: 'video',
      url: getHelpUrl(`${documentUrl}/%e8%a7%86%e9%a2%91%e6%95%99%e7%a8%8b.html`),
      image: 'video_green.png',
      isVendorService: true,
    },
    { label: '使用帮助', type: 'help', url: getHelpUrl(`${documentUrl}/`), image: 'use_help_green.png', isVendorService: true },
    { label: '专属客服', type: 'customer-service', url: '/packageSetting/CustomerService', image: 'list.png', isVendorService: true },
    { label: '修改密码', type: 'password', url: '/packageSetting/EditPassword', image: 'password_green.png' },
    { label: '更换手机号', type: 'phone-number', url: '/packageSetting/EditMobile', image: 'phone_green.png' },
    {
      label: '登录电脑管理后台',
      type: 'web',
      url: getHelpUrl(`${documentUrl}/%e7%99%bb%e5%bd%95%e7%94%b5%e8%84%91%e7%ae%a1%e7%90%86%e5%90%8e%e5%8f%b0.html`),
      image: 'again_web.png',
      isVendorService: true,
    },
    {
      label: '更新日志',
      type: 'log',
      url: getHelpUrl(`${documentUrl}/category/xitongshengji`),
      image: 'update_log.png',
      isVendorService: true,
    },
  ]
}

export function filterSettings(rows: SettingsRow[], { isOwnBrand, hasService }: { isOwnBrand: boolean, hasService: boolean }) {
  return rows.filter(({ isVendorService, type }) => !(isVendorService && isOwnBrand) && (hasService || type !== 'customer-service'))
}
