/**
 * Characters of the app's icon font. The font is a subset of that of uview-plus 3.8 (see `glyphs.LICENSE`), created
 * with `pyftsubset upicon.ttf --unicodes=… --flavor=woff`.
 */
export const glyphs = {
  'arrow-down': '\uE60D',
  'arrow-down-fill': '\uE600',
  'arrow-left': '\uE60E',
  'arrow-right': '\uE605',
  'arrow-up-fill': '\uE6B0',
  'camera-fill': '\uE870',
  'car-fill': '\uE636',
  'checkbox-mark': '\uE807',
  'checkmark': '\uE6A8',
  'clock': '\uE60F',
  'close': '\uE685',
  'close-circle-fill': '\uE637',
  'error-circle': '\uE624',
  'eye': '\uE613',
  'info-circle-fill': '\uE64B',
  'list': '\uE650',
  'map': '\uE61D',
  'minus-circle': '\uE61B',
  'phone': '\uE622',
  'plus': '\uE62D',
  'plus-circle-fill': '\uE661',
  'question-circle': '\uE625',
  'scan': '\uE662',
  'search': '\uE62A',
  'setting': '\uE61F',
  'shopping-cart-fill': '\uE65D',
  'star': '\uE65F',
  'star-fill': '\uE669',
}
