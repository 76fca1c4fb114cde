import { colors, mainGradient } from '@/theme'

/** Colors, sizes and texts. This app only uses `TAG_COLOR` and `EMPTY_TEXT`. */
export const display = {
  /** Codes for the colors of tags. `CLASS` is the CSS class in `CommonTag`. */
  TAG_COLOR: {
    BLUE: { v: '1', NAME: 'blue', CLASS: 'blue-class' },
    RED: { v: '2', NAME: 'red', CLASS: 'red-class' },
    ORANGE: { v: '3', NAME: 'orange', CLASS: 'orange-class' },
    GRAY: { v: '4', NAME: 'gray', CLASS: 'gray-class' },
    GREEN: { v: '5', NAME: 'green', CLASS: 'green-class' },
    CYAN: { v: '7', NAME: 'cyan', CLASS: 'cyan-class' },
    PINK: { v: '8', NAME: 'pink', CLASS: 'pink-class' },
    EMPTY: { v: '9', NAME: 'empty', CLASS: 'empty-class' },
    BLUE2: { v: '10', NAME: 'blue2', CLASS: 'blue-class2' },
    GRAY_SUBSTITUTE: { v: '11', NAME: 'gray-substitue', CLASS: 'gray-substitute-class' },
  },

  COMMON_BUTTON_COLOR: {
    DANGER_COLOR: { COLOR: '#ec4c4c' },
    INFO_COLOR: { COLOR: 'var(--global-btn-color)', REAL_COLOR: mainGradient },
    FOOT_BTN_COLOR: { COLOR: colors.main },
    TABLE_BTN_COLOR: { COLOR: 'var(--tab-normal-color)' },
    TABLE_BTN_VOICE_COLOR: { COLOR: 'var(--tab-voice-color)' },
    IMG_BTN_LEFT_OR_RIGHT_COLOR: { COLOR: '#FFF' },
    SEARCH_IMG_COLOR: { COLOR: '#A9A9A9' },
    WITHE_COLOR: { COLOR: '#FFF' },
    DRAW_ACTIVE_COLOR: { COLOR: '#FF0000' },
    DRAW_COLOR: { COLOR: '#101010' },
    DRAW_BLUE_COLOR: { COLOR: 'var(--main-color)' },
    ICON_BUTTON_COLOR: { COLOR: colors.main },
  },

  COMMON_BUTTON_SIZE: {
    CARD_FOOT_SIZE: { SIZE: '18' },
    IMG_BTN_LEFT_OR_RIGHT_SIZE: { SIZE: '17' },
    SEARCH_IMG_SIZE: { SIZE: '18' },
    DRAW_IMG_SIZE: { SIZE: '28' },
  },

  MORE_SHOW_COMMON_BUTTON_SIZE: {
    ICON_SIZE: { SIZE: '30' },
  },

  U_DIVIDER: {
    CUSTOM_STYLE: 'margin:0',
    LINE_COLOR: 'var(--divider-color)',
  },

  U_SEARCH_LIST: {
    SHOW_ACTION: false,
    ACTION_TEXT: '',
    SEARCH_ICON: '',
    SEARCH_ICON_SIZE: 0,
    BG_COLOR: '#FFFFFF',
    PLACEHOLDER_COLOR: 'var(--grey-color)',
  },

  U_SEARCH_SELECTOR: {
    SHOW_ACTION: true,
    ACTION_TEXT: '取消',
    SEARCH_ICON: 'search',
    SEARCH_ICON_SIZE: 22,
    BG_COLOR: '#FFFFFF',
    PLACEHOLDER_COLOR: 'var(--grey-color)',
  },

  U_POPUP: {
    ROUND: 16,
    CUSTOM_STYLE_OVERFLOW: { overflow: 'hidden' },
  },

  U_COMMON_TAG: {
    STYLE: 'font-size: 20rpx; margin: 0 6rpx 0 15rpx;',
  },

  /** Shown instead of an empty value. */
  EMPTY_TEXT: '无',
} as const
