import { renderIcon } from './icons'
import { hasShape, renderMachine } from './machines'
import { renderAvatar, renderDefaultAvatar } from './avatars'
import { renderNamedImage } from './namedImages'
import { hasIcon, icon, svg } from './svg'

/** Start of stored URLs. When a response is sent, it is replaced by the backend's origin. */
export const originPlaceholder = 'asset:'

/** Returns the URL of a generated image, for use in records. */
export const getImageUrl = (name: string) => `${originPlaceholder}/img/${name}.png`

function renderPlaceholder() {
  return svg(96, 96, '<rect width="96" height="96" rx="16" fill="#F0F2F4"/>', icon('Picture', { x: 24, y: 24, size: 48, color: '#C8C9CC' }))
}

/** Returns an SVG in place of the image that a production server has at this path, such as "index/customer.png". */
export function renderImage(path: string): string {
  const name = path.replace(/^\/+|\.\w+$/g, '')
  const [folder, file] = name.split('/')
  if (name === 'default_avatar')
    return renderDefaultAvatar()
  if (folder === 'people' || name === 'customer-header')
    return renderAvatar(file ?? name)
  if (folder === 'machines' && (hasShape(file) || hasIcon(file)))
    return renderMachine(file)
  return renderNamedImage(name) ?? renderIcon(name) ?? renderPlaceholder()
}
