/*
 * Finds an icon for an image path and renders it as SVG. Three tables map file names to a drawing
 * and its color: the home menu, general icons and file types. `renderIcon` asks them in a fixed
 * order and uses the folder in the path to decide between tables that share a name. It returns
 * undefined if none fits, so that the caller can continue with its placeholder.
 */
import { gradient, gray, green, icon, svg } from './svg'

const orange = '#FF976A'
const red = '#EE0A24'
const blue = '#3C8CF0'

/**
 * Icons of the home menu: white on a colored tile. For file names that end in "_withe" (spelled like this in the app),
 * only the white icon is rendered.
 */
const menuIcons: Record<string, [name: string, color: string]> = {
  customer: ['PeoplesTwo', green],
  follow: ['Schedule', blue],
  contract_quotation: ['TransactionOrder', orange],
  contract: ['Agreement', green],
  financier: ['Finance', blue],
  ticket: ['TicketOne', orange],
  salesOutlay: ['Expenses', green],
  inspection: ['CalendarThree', green],
  inspection_record: ['Checklist', blue],
  inspection_task: ['FileSuccess', green],
  spot_check_record: ['Inspection', orange],
  device_order: ['Tool', blue],
  device: ['Devices', green],
  goods: ['Commodity', orange],
  saoyisao: ['ScanCode', green],
  knowledge: ['BookOpen', blue],
  notice: ['VolumeNotice', orange],
  user: ['EveryUser', green],
}

/** Other icons, by file name. */
const icons: Record<string, [name: string, color: string, theme?: string]> = {
  'accurate_address': ['LocalTwo', green, 'filled'],
  'again_web': ['Computer', green],
  'arithmetic': ['Calculator', '#FFFFFF'],
  'arrowheadDown': ['Down', gray],
  'arrowheadTop': ['Up', gray],
  'chanpin': ['Box', green],
  'clear-icon': ['Clear', '#FFFFFF'],
  'close_gray': ['CloseSmall', gray],
  'direct': ['FileAddition', green],
  'finished': ['CheckOne', green, 'filled'],
  'folder': ['FolderClose', '#FFB84D', 'filled'],
  'hetongguanli': ['FileConversion', green],
  'icon-sousuo': ['Search', gray],
  'icon_add_green': ['AddOne', green],
  'icon_back_withe': ['Left', '#FFFFFF'],
  'icon_fileEditing': ['FileEditing', '#FFFFFF'],
  'icon_files': ['FolderOpen', orange],
  'icon_home': ['Home', '#FFFFFF'],
  'icon_like_grey': ['Star', gray],
  'icon_like_light': ['Star', '#FFB84D', 'filled'],
  'icon_more_grey': ['MoreApp', gray],
  'icon_no_check': ['Round', '#C8C9CC'],
  'icon_photos': ['Pic', green],
  'icon_search': ['Search', gray],
  'icon_shoot_videos': ['Videocamera', blue],
  'icon_take_photos': ['Camera', green],
  'icon_workorderfinish_custom_sign': ['Write', gray],
  'list': ['HeadsetOne', green],
  'location_green': ['Local', green, 'filled'],
  'mall-no-active': ['Shop', gray],
  'mall_express': ['ExpressDelivery', green],
  'mall_standard': ['Ruler', green],
  'map_location': ['Local', red, 'filled'],
  'message_notification': ['Remind', green],
  'more': ['MoreOne', gray],
  'nav_device': ['Devices', green],
  'nav_inspection_point': ['Inspection', orange],
  'nav_inspection_task': ['Checklist', blue],
  'navigation_gray': ['Navigation', gray],
  'notice_red': ['Attention', red, 'filled'],
  'part_sel': ['Components', green],
  'password_green': ['Lock', green],
  'peijian': ['Components', green],
  'phone_green': ['Phone', green],
  'photo-fail': ['FailPicture', red],
  'produce': ['FactoryBuilding', green],
  'progress': ['Time', orange, 'filled'],
  'quality-icon': ['FileQuality', blue],
  'record': ['History', green],
  'remain': ['Local', orange, 'filled'],
  'report-icon': ['Report', green],
  'roundDot': ['Dot', green],
  'screen_white': ['Filter', '#FFFFFF'],
  'shouxieqianmingyl': ['Write', green],
  'sort_white': ['SortTwo', '#FFFFFF'],
  'terminalPoint': ['Local', green, 'filled'],
  'toast_loading': ['LoadingFour', green],
  'transfer_device_order': ['Tool', '#FFFFFF'],
  'update_log': ['Log', green],
  'use_help_green': ['Help', green],
  'video_green': ['VideoTwo', green],
  'voice-icon': ['VolumeNotice', orange],
  'wechatlogo': ['Wechat', '#07C160', 'filled'],
  // Cards on the pages from which staff share an order for signing.
  'database-setting': ['DatabaseSetting', green],
  'finance': ['Finance', green],
  'goods': ['Components', green],
  'orderInfo': ['FileText', green],
  'repairInfo': ['Repair', green],
  'right-user': ['RightUser', green],
  'sign': ['Write', green],
  'spanner': ['Spanner', green],
  // Smileys for ratings. If the file name ends in "_grey", the icon is gray.
  'smile_over': ['GrinningFaceWithSquintingEyes', '#FFB84D'],
  'smile': ['SlightlySmilingFace', '#FFB84D'],
  'men': ['NeutralFace', '#FFB84D'],
  'frown': ['WorriedFace', '#FFB84D'],
  'frown_over': ['AngryFace', '#FFB84D'],
}

/** Colors of the icons for attached files, by file type. */
const fileColors: Record<string, string> = {
  xls: green,
  doc: blue,
  ppt: orange,
  pdf: red,
  rar: '#8A6DE9',
  zip: '#8A6DE9',
  txt: gray,
  video: blue,
  psd: blue,
  dxf: orange,
  file: gray,
}

/**
 * Tries file types first, then the menu, then the other icons. The order matters for names in
 * several tables: "index/goods" gives the orange menu tile, while "goods" in another folder gives
 * the green icon from `icons`.
 */
export function renderIcon(path: string): string | undefined {
  // The tables are keyed by the last part of the path. `split` returns at least one part, so `pop`
  // can't give undefined here.
  const name = path.split('/').pop()!
  const fileColor = fileColors[name]
  // Names such as "video" are too general to be recognized anywhere, so they count as file types
  // only in the folder "filetype/". "file" is accepted in any folder.
  if (fileColor && (path.includes('filetype/') || name === 'file'))
    return renderFileIcon(name, fileColor)

  const isWhite = name.endsWith('_withe')
  // "customer_withe" leads to the entry "customer". "icon_back_withe" has no menu entry without
  // its ending, so it goes on to `icons`, where it is listed under its full name.
  const menuIcon = menuIcons[name.replace(/_withe$/, '')]
  // The white version has no tile behind it and is meant for a colored background of the page. It
  // is rendered for any folder, the tile only for "index/".
  if (menuIcon && (path.includes('index/') || isWhite))
    return isWhite ? svg(96, 96, icon(menuIcon[0], { x: 8, y: 8, size: 80, color: '#FFFFFF' })) : renderMenuIcon(...menuIcon)

  // "smile_grey" isn't listed, so it becomes "smile" with a gray color. "icon_like_grey" has an
  // entry of its own and keeps its name and color.
  const [key, color] = name.endsWith('_grey') && !icons[name] ? [name.replace(/_grey$/, ''), '#C8C9CC'] : [name, '']
  const found = icons[key]
  // `||` is needed because `color` is an empty string if the icon keeps its own color; `??` would
  // pass on the empty string.
  return found && svg(96, 96, icon(found[0], { x: 4, y: 4, size: 88, color: color || found[1], theme: found[2] }))
}

/**
 * The color must have the form #RRGGBB, because CC is appended as its opacity: #3C8CF0CC is
 * 204/255, or 80 %, opaque. The gradient runs from there to the full color.
 */
function renderMenuIcon(name: string, color: string) {
  return svg(
    96,
    96,
    `<defs>${gradient('tile', `${color}CC`, color)}</defs>`,
    '<rect width="96" height="96" rx="28" fill="url(#tile)"/>',
    icon(name, { x: 22, y: 22, size: 52, color: '#FFFFFF' }),
  )
}

function renderFileIcon(fileType: string, color: string) {
  // The general file icon has no text, only the page with its folded corner.
  const label = fileType === 'file' ? '' : fileType.toUpperCase()
  // The page reaches from x = 10 to x = 52, so the label is centered at 31. Labels of more than
  // three letters, such as VIDEO, get the size 11 instead of 15 to fit on it.
  return svg(
    64,
    64,
    `<path d="M14 4h24l14 14v38a4 4 0 0 1-4 4H14a4 4 0 0 1-4-4V8a4 4 0 0 1 4-4z" fill="${color}"/>`,
    '<path d="M38 4l14 14H42a4 4 0 0 1-4-4z" fill="#fff" fill-opacity=".5"/>',
    `<text x="31" y="46" font-size="${label.length > 3 ? 11 : 15}" font-weight="700" fill="#fff" text-anchor="middle" font-family="Arial,sans-serif">${label}</text>`,
  )
}
