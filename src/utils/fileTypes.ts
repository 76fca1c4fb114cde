import { siteInfo } from '@/siteInfo'

type FileTypes = Record<string, string>

function createTypeTable(extensionsByType: Record<string, string>): FileTypes {
  return Object.fromEntries(Object.entries(extensionsByType)
    .flatMap(([type, extensions]) => extensions.split(' ').map(extension => [extension, type])))
}

const office = { xls: '.xls .xlsx', doc: '.doc .docx', ppt: '.ppt .pptx', pdf: '.pdf', txt: '.txt' }
const archives = { rar: '.rar', zip: '.zip .7z' }
const drawings = { dwg: '.dwg', dwt: '.dwt', dws: '.dws', dwf: '.dwf', psd: '.psd', dxf: '.dxf', prt: '.prt' }

/** File types by extension. All other extensions have the type "file". */
export const fileTypes = createTypeTable({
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
export const cameraFileTypes = createTypeTable({ ...office, zip: '.rar .zip .7z', image: '.jpg .jpeg .png .bmp', video: '.mp4 .mov' })
/** File types that the photo field on customer pages distinguishes. */
export const photoFileTypes = createTypeTable({
  ...office,
  ...archives,
  ...drawings,
  image: '.jpg .jpeg .png .bmp .gif',
  video: '.mp4 .mp3 .rmvb .avi',
})

const typesWithIcon = [...Object.keys(office), ...Object.keys(archives), 'psd', 'dxf']

/** Returns the extension, including the dot. A path without a dot is returned unchanged. */
export const getLastname = (path: string) => path.slice(Math.max(path.lastIndexOf('.'), 0))

export const matchFileType = (path: string, types = fileTypes) => types[getLastname(path).toLowerCase()] ?? 'file'

/** Returns the URL of the icon for a file. */
export function matchFileTypeUrl(path: string, types = fileTypes) {
  const type = matchFileType(path, types)
  const isPlayable = type === 'video' && /\.(?:mp4|mov)$/i.test(path)
  const icon = isPlayable ? 'video' : typesWithIcon.includes(type) ? type : 'file'
  return `${siteInfo.iconsRoot}filetype/${icon}.png`
}

/** `accept` is a list of extensions, separated by ",". If it is empty, all files are accepted. */
export const isAccepted = (path: string, accept = '') => !accept || accept.split(',').includes(getLastname(path).toLowerCase())

const commonExtensions = '.jpg,.jpeg,.png,.gif,.bmp,.mp3,.mp4,.avi,.rmvb,.doc,.docx,.xls,.xlsx,.dwg,.dwt,.dws,.dwf,.ppt,.pptx,.pdf,.zip,.rar,.psd,.dxf,.txt,.igs,.iges,.stp,.step'

/** Extensions that the file fields accept by default. */
export const defaultExtensions = {
  attachment: `${commonExtensions},.mov,.x_t,.gbr,.jdp,.nc,.eng,.stl,.prt`,
  // The space before ".prt" prevents a match, so these files aren't accepted.
  portal: `${commonExtensions},.mov,.x_t,.gbr,.jdp, .prt`,
  photo: `${commonExtensions},.prt`,
  camera: '.jpg,.jpeg,.png,.gif,.bmp,.mp3,.mp4,.avi,.rmvb,.mov',
}
