/** The colours of the app. Classes (`text-main`, `bg-page`) and icons (`fill="main"`) know them by these names; `App.vue`, `pages.json` and `index.html`, which cannot read this, repeat the first. */
export const colors = {
  main: '#00A578',
  page: '#F3F3F3',
  ink: '#323233',
  soft: '#646566',
  faint: '#969799',
  line: '#EBEDF0',
  danger: '#EE0A24',
  warn: '#FF976A',
}

/** What a button that matters is filled with. */
export const mainGradient = `linear-gradient(to right, #2cae8b 100%, ${colors.main} 100%)`
