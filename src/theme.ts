/**
 * Colors of the app. CSS classes (`text-main`, `bg-page`) and icons (`fill="main"`) use these names. Some
 * styles and configuration files can't import the colors, so they repeat the values.
 */
export const colors = {
  main: '#00A578',
  page: '#F3F3F3',
  ink: '#323233',
  soft: '#646566',
  faint: '#757678',
  line: '#EBEDF0',
  danger: '#EE0A24',
  warn: '#FF976A',
}

/** Background of buttons. A single color, because both stops are at 100%. */
export const mainGradient = `linear-gradient(to right, #2cae8b 100%, ${colors.main} 100%)`
