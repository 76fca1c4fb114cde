import { siteInfo } from '@/siteInfo'

type Kinds = Record<string, string>

function kinds(table: Record<string, string>): Kinds {
  return Object.fromEntries(Object.entries(table).flatMap(([kind, extensions]) => extensions.split(' ').map(extension => [extension, kind])))
}

const office = { xls: '.xls .xlsx', doc: '.doc .docx', ppt: '.ppt .pptx', pdf: '.pdf', txt: '.txt' }
const archives = { rar: '.rar', zip: '.zip .7z' }
const drawings = { dwg: '.dwg', dwt: '.dwt', dws: '.dws', dwf: '.dwf', psd: '.psd', dxf: '.dxf', prt: '.prt' }

/** File types by extension. All other extensions have the type "file". */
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
/** File types that the camera field distinguishes. */
export const cameraKinds = kinds({ ...office, zip: '.rar .zip .7z', image: '.jpg .jpeg .png .bmp', video: '.mp4 .mov' })
/** File types that the photo field on customer pages distinguishes. */
export const photoKinds = kinds({ ...office, ...archives, ...drawings, image: '.jpg .jpeg .png .bmp .gif', video: '.mp4 .mp3 .rmvb .avi' })

const withIcon = [...Object.keys(office), ...Object.keys(archives), 'psd', 'dxf']

/** Returns the extension, including the dot. A path without a dot is returned unchanged. */
export const getLastname = (path: string) => path.slice(Math.max(path.lastIndexOf('.'), 0))

export const matchFileType = (path: string, known = allKinds) => known[getLastname(path).toLowerCase()] ?? 'file'

export function matchFileTypeUrl(path: string, known = allKinds) {
  const kind = matchFileType(path, known)
  const isFilm = kind === 'video' && /\.(?:mp4|mov)$/i.test(path)
  const icon = isFilm ? 'video' : withIcon.includes(kind) ? kind : 'file'
  return `${siteInfo.iconsRoot}filetype/${icon}.png`
}

/** `accept` is a list of extensions, separated by ",". If it is empty, all files are accepted. */
export const isAccepted = (path: string, accept = '') => !accept || accept.split(',').includes(getLastname(path).toLowerCase())

const common = '.jpg,.jpeg,.png,.gif,.bmp,.mp3,.mp4,.avi,.rmvb,.doc,.docx,.xls,.xlsx,.dwg,.dwt,.dws,.dwf,.ppt,.pptx,.pdf,.zip,.rar,.psd,.dxf,.txt,.igs,.iges,.stp,.step'

/** Extensions that the file fields accept by default. */
export const accepted = {
  attachment: `${common},.mov,.x_t,.gbr,.jdp,.nc,.eng,.stl,.prt`,
  // Because of the space, customer pages don't accept ".prt" files.
  portal: `${common},.mov,.x_t,.gbr,.jdp, .prt`,
  photo: `${common},.prt`,
  camera: '.jpg,.jpeg,.png,.gif,.bmp,.mp3,.mp4,.avi,.rmvb,.mov',
}
