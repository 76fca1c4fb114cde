import { drawIcon } from './icons'
import { drawMachine, hasShape } from './machines'
import { drawNobody, drawPerson } from './photos'
import { drawScene } from './scenes'
import { hasIcon, icon, svg } from './svg'

/** Start of stored URLs. When a response is sent, it is replaced by the backend's origin. */
export const assetScheme = 'asset:'

/** Returns the URL of a generated image, for use in records. */
export const picture = (name: string) => `${assetScheme}/img/${name}.png`

const placeholder = () => svg(96, 96, '<rect width="96" height="96" rx="16" fill="#F0F2F4"/>', icon('Picture', { x: 24, y: 24, size: 48, colour: '#C8C9CC' }))

/** Renders the image that a production server has under this path, such as "index/customer.png". */
export function drawPicture(path: string): string {
  const name = path.replace(/^\/+|\.\w+$/g, '')
  const [folder, file] = name.split('/')
  if (name === 'default_avatar')
    return drawNobody()
  if (folder === 'people' || name === 'customer-header')
    return drawPerson(file ?? name)
  if (folder === 'machines' && (hasShape(file) || hasIcon(file)))
    return drawMachine(file)
  return drawScene(name) ?? drawIcon(name) ?? placeholder()
}
