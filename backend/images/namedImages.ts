import { gradient, green, hashName, icon, svg, text } from './svg'

const darkGreen = '#008F6A'
const lightGreen = '#14BE8E'

/** Renders a green page header with a pale icon at the right edge. */
function renderHeader(width: number, height: number, iconName: string, curveHeight = 0) {
  return svg(
    width,
    height,
    `<defs>${gradient('back', lightGreen, darkGreen)}</defs>`,
    `<rect width="${width}" height="${height}" fill="url(#back)"/>`,
    `<circle cx="${width * 0.9}" cy="${height * 0.1}" r="${width * 0.28}" fill="#fff" fill-opacity=".07"/>`,
    `<circle cx="${width * 0.08}" cy="${height * 0.95}" r="${width * 0.22}" fill="#fff" fill-opacity=".06"/>`,
    `<g opacity=".14">${icon(iconName, { x: width * 0.66, y: height * 0.2, size: Math.min(height * 0.7, width * 0.32), color: '#FFFFFF' })}</g>`,
    curveHeight ? `<path d="M0 ${height - curveHeight}Q${width / 2} ${height + curveHeight * 0.2} ${width} ${height - curveHeight}V${height}H0z" fill="#F3F3F3"/>` : '',
  )
}

function renderBackground(iconName: string) {
  return svg(
    750,
    1624,
    `<defs>${gradient('sky', lightGreen, darkGreen, 'x1="0" y1="0" x2=".6" y2="1"')}</defs>`,
    '<rect width="750" height="1624" fill="#F3F3F3"/>',
    '<path d="M0 0H750V760Q375 900 0 760z" fill="url(#sky)"/>',
    '<circle cx="680" cy="90" r="230" fill="#fff" fill-opacity=".07"/>',
    '<circle cx="40" cy="560" r="170" fill="#fff" fill-opacity=".06"/>',
    '<path d="M0 690Q375 830 750 690V760Q375 900 0 760z" fill="#fff" fill-opacity=".1"/>',
    icon(iconName, { x: 255, y: 1270, size: 240, color: '#DFE8E5' }),
  )
}

/** Renders an icon on a pale circle, for example for an empty list, a missing photo or a finished repair. */
function renderIconOnCircle(name: string) {
  return svg(
    400,
    320,
    '<ellipse cx="200" cy="268" rx="130" ry="16" fill="#E6EFEC"/>',
    '<circle cx="200" cy="150" r="112" fill="#EFF7F4"/>',
    icon(name, { x: 128, y: 78, size: 144, color: '#8CCFBB', secondColor: '#D5EEE6' }),
  )
}

function renderBanner(width: number, height: number, name: string, label: string) {
  return svg(
    width,
    height,
    `<defs>${gradient('back', lightGreen, darkGreen, 'x1="0" y1="0" x2="1" y2="0"')}</defs>`,
    `<rect width="${width}" height="${height}" rx="16" fill="url(#back)"/>`,
    `<circle cx="${width - 60}" cy="${height / 2}" r="${height * 0.75}" fill="#fff" fill-opacity=".1"/>`,
    icon(name, { x: width - height, y: height * 0.15, size: height * 0.7, color: '#FFFFFF' }),
    text(label, 36, height / 2 + 14, 40, '#fff', 'font-weight="700"'),
  )
}

/** Renders a poster. The app puts the enterprise's payment QR code on it. */
function renderPaymentPoster(name: string, color: string) {
  return svg(
    480,
    600,
    `<rect width="480" height="600" rx="24" fill="${color}"/>`,
    text(name, 240, 90, 44, '#fff', 'text-anchor="middle" font-weight="700"'),
    text('扫一扫，向商家付款', 240, 140, 26, '#fff', 'text-anchor="middle"'),
    '<rect x="70" y="170" width="340" height="340" rx="16" fill="#fff"/>',
  )
}

/** Renders a logo: a white icon on a green background. */
function renderLogo(name: string) {
  return svg(
    240,
    240,
    `<defs>${gradient('back', lightGreen, darkGreen)}</defs>`,
    '<rect width="240" height="240" rx="52" fill="url(#back)"/>',
    icon(name, { x: 50, y: 50, size: 140, color: '#FFFFFF' }),
  )
}

/** Renders an image that looks like a QR code, but can't be scanned. */
function renderFakeQrCode(name: string) {
  let state = hashName(name)
  const next = () => (state = (Math.imul(state, 1103515245) + 12345) >>> 0) >>> 16
  const isCorner = (x: number, y: number) => (x < 8 && y < 8) || (x > 16 && y < 8) || (x < 8 && y > 16)
  const cells = Array.from({ length: 625 }, (_, index) => [index % 25, Math.floor(index / 25)])
    .filter(([x, y]) => !isCorner(x, y) && next() % 9 < 4)
    .map(([x, y]) => `M${x + 2} ${y + 2}h1v1h-1z`)
    .join('')
  const corners = [[2, 2], [20, 2], [2, 20]].map(([x, y]) => `M${x} ${y}h7v7h-7zm1 1v5h5v-5zm1 1h3v3h-3z`).join('')
  return svg(29, 29, '<rect width="29" height="29" fill="#fff"/>', `<path d="${cells}${corners}" fill="#222" fill-rule="evenodd"/>`)
    .replace('width="29" height="29"', 'width="435" height="435"')
}

/** Renders a step of a guide: a browser window with a highlighted button. */
function renderGuideStep(name: string) {
  const buttonY = 70 + hashName(name) % 5 * 42
  return svg(
    620,
    340,
    '<rect x="1" y="1" width="618" height="338" rx="12" fill="#fff" stroke="#E2E5E8"/>',
    '<path d="M1 13a12 12 0 0 1 12-12h594a12 12 0 0 1 12 12v31H1z" fill="#F0F2F4"/>',
    '<circle cx="24" cy="22" r="6" fill="#EE8A7C"/><circle cx="44" cy="22" r="6" fill="#F5C66B"/><circle cx="64" cy="22" r="6" fill="#7FCB8E"/>',
    '<rect x="24" y="70" width="120" height="240" rx="8" fill="#F6F7F8"/>',
    [0, 1, 2, 3, 4].map(row => `<rect x="170" y="${74 + row * 42}" width="300" height="16" rx="8" fill="#ECEEF0"/>`).join(''),
    `<rect x="490" y="${buttonY}" width="100" height="32" rx="16" fill="${green}"/>`,
  )
}

/** Backgrounds, banners, logos and illustrations, by file name. */
const images: Record<string, () => string> = {
  'login-bg': () => renderBackground('Robot'),
  'enterprise_bg': () => renderBackground('FactoryBuilding'),
  'share_background': () => renderBackground('ShareTwo'),
  'login-input-part': () => svg(
    670,
    760,
    `<defs>${gradient('card', '#E9F8F3', '#FFFFFF', 'x1="0" y1="0" x2="0" y2="1"')}</defs>`,
    '<path d="M0 0H670V180H0z" fill="url(#card)"/>',
  ),
  'customer_bg': () => renderHeader(750, 360, 'PeoplesTwo'),
  'index_bg': () => renderHeader(750, 590, 'FactoryBuilding'),
  'topBackground': () => renderHeader(750, 380, 'WeixinMiniApp', 40),
  'customer-background-green': () => renderBackground('HeadsetOne'),
  'qanAbg': () => renderHeader(750, 320, 'FileEditing'),
  'upgrade_header': () => renderHeader(654, 240, 'Rocket'),
  'popup-background1': () => renderHeader(600, 200, 'Remind'),
  'share_banner': () => renderBanner(702, 150, 'ShareTwo', '推荐给好友'),
  'share_background_text': () => svg(600, 110, text('好工具，一起用', 300, 74, 60, '#fff', 'font-weight="700" text-anchor="middle"')),
  'share_background_icon': () => svg(
    600,
    460,
    '<circle cx="300" cy="230" r="200" fill="#E6F6F1"/>',
    icon('DataScreen', { x: 150, y: 80, size: 300, color: green, secondColor: '#BFE8DB' }),
  ),
  'free_register': () => renderBanner(670, 180, 'Gift', '免费开户'),
  'empty_record': () => renderIconOnCircle('FileSearch'),
  'empty_photo': () => renderIconOnCircle('Pic'),
  'empty': () => renderIconOnCircle('Write'),
  'damage-image': () => renderIconOnCircle('FailPicture'),
  'goods-default': () => renderIconOnCircle('Commodity'),
  'device_default': () => renderIconOnCircle('Devices'),
  'repair-finished': () => renderIconOnCircle('Success'),
  'ic_success_sign': () => renderIconOnCircle('Success'),
  'pay-online': () => renderIconOnCircle('PayCode'),
  'alipay': () => renderPaymentPoster('支付宝', '#1677FF'),
  'wechatpay': () => renderPaymentPoster('微信支付', '#07C160'),
  'mall_sell_out': () => svg(
    200,
    200,
    '<circle cx="100" cy="100" r="96" fill="#000" fill-opacity=".55"/><circle cx="100" cy="100" r="84" fill="none" stroke="#fff" stroke-width="3"/>',
    text('已售罄', 100, 114, 42, '#fff', 'text-anchor="middle"'),
  ),
  // White, because the sign-in pages are green.
  'login-logo': () => svg(240, 240, '<rect width="240" height="240" rx="52" fill="#fff"/>', icon('Tool', { x: 50, y: 50, size: 140 })),
  'logo': () => renderLogo('Tool'),
  'recommend-chat': () =>
    svg(96, 96, '<rect width="96" height="96" rx="48" fill="#E6F6F1"/>', icon('Comments', { x: 22, y: 22, size: 52, color: green })),
  'recommend-illustration': () =>
    svg(600, 320, '<circle cx="300" cy="160" r="150" fill="#E6F6F1"/>', icon('ShareTwo', { x: 210, y: 70, size: 180, color: green })),
  'invitation-logo': () =>
    svg(300, 64, icon('Tool', { x: 40, y: 8, size: 48, color: green }), text('Orvanta', 100, 46, 38, green, 'font-weight="700"')),
  'work-order-logo-green': () => renderLogo('Order'),
  'after-sale-logo-green': () => renderLogo('Repair'),
  'produce-logo-green': () => renderLogo('FactoryBuilding'),
  'maintenance-logo-green': () => renderLogo('Protection'),
  'signature': () => svg(
    600,
    240,
    '<rect width="600" height="240" fill="#fff"/>',
    '<path d="M70 150C120 40 160 60 130 150S90 210 170 130 250 70 230 140s30 30 70-30 50 60 90 10 60-50 70 0 40 20 80-20M110 190q180-30 380-8" fill="none" stroke="#222" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>',
  ),
  'mp_qr_code': () => renderFakeQrCode('app'),
  'official_accounts_qrcode': () => renderFakeQrCode('account'),
}

/** Returns the image with this file name, or undefined if there is none. */
export function renderNamedImage(path: string): string | undefined {
  const name = path.split('/').pop()!
  if (path.startsWith('qr/'))
    return renderFakeQrCode(name)
  if (/^step\d-\d$/.test(name))
    return renderGuideStep(name)
  return images[name]?.()
}
