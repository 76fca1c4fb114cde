import { siteInfo } from '@/siteInfo'

type Kinds = Record<string, string>

function kinds(table: Record<string, string>): Kinds {
  return Object.fromEntries(Object.entries(table).flatMap(([kind, extensions]) => extensions.split(' ').map(extension => [extension, kind])))
}

const office = { xls: '.xls .xlsx', doc: '.doc .docx', ppt: '.ppt .pptx', pdf: '.pdf', txt: '.txt' }
const archives = { rar: '.rar', zip: '.zip .7z' }
const drawings = { dwg: '.dwg', dwt: '.dwt', dws: '.dws', dwf: '.dwf', psd: '.psd', dxf: '.dxf', prt: '.prt' }

/** What the attachment fields tell apart; every other extension is of kind "file". */
export const allKinds = kinds({
  ...office,
  ...archives,
  ...drawings,
  image: '.jpg .jpeg .png .bmp .gif',
  video: '.mp4 .mov .mp3 .rmvb .avi',
  x_t: '.x_t',
  gbr: '.gbr',
  jdp: '.jdp',
})
/** The camera field knows less, */
export const cameraKinds = kinds({ ...office, zip: '.rar .zip .7z', image: '.jpg .jpeg .png .bmp', video: '.mp4 .mov' })
/** and so does the portal's photo field. */
export const photoKinds = kinds({ ...office, ...archives, ...drawings, image: '.jpg .jpeg .png .bmp .gif', video: '.mp4 .mp3 .rmvb .avi' })

const withIcon = [...Object.keys(office), ...Object.keys(archives), 'psd', 'dxf']

/** From the last point to the end; a path without one counts whole. */
export const getLastname = (path: string) => path.slice(Math.max(path.lastIndexOf('.'), 0))

export const matchFileType = (path: string, known = allKinds) => known[getLastname(path).toLowerCase()] ?? 'file'

export function matchFileTypeUrl(path: string, known = allKinds) {
  const kind = matchFileType(path, known)
  const isFilm = kind === 'video' && /\.(?:mp4|mov)$/i.test(path)
  const icon = isFilm ? 'video' : withIcon.includes(kind) ? kind : 'file'
  return `${siteInfo.iconsRoot}filetype/${icon}.png`
}

/** `accept` is a list of extensions joined by ","; an empty one takes everything. */
export const isAccepted = (path: string, accept = '') => !accept || accept.split(',').includes(getLastname(path).toLowerCase())

const common = '.jpg,.jpeg,.png,.gif,.bmp,.mp3,.mp4,.avi,.rmvb,.doc,.docx,.xls,.xlsx,.dwg,.dwt,.dws,.dwf,.ppt,.pptx,.pdf,.zip,.rar,.psd,.dxf,.txt,.igs,.iges,.stp,.step'

/** The extensions that each field takes by default. */
export const accepted = {
  attachment: `${common},.mov,.x_t,.gbr,.jdp,.nc,.eng,.stl,.prt`,
  portal: `${common},.mov,.x_t,.gbr,.jdp, .prt`,
  photo: `${common},.prt`,
  camera: '.jpg,.jpeg,.png,.gif,.bmp,.mp3,.mp4,.avi,.rmvb,.mov',
}
