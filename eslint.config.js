import { readdirSync } from 'node:fs'
import antfu from '@antfu/eslint-config'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import importX from 'eslint-plugin-import-x'

/** Layers of `src` from top to bottom. */
const layers = [
  ['pages/**', 'package*/**'],
  ['components/**'],
  ['behaviors/**'],
  ['app/**'],
  ['api/**'],
  // Not {a,b}: on Windows, the rule doesn't recognize it as a pattern.
  ['utils/@(request|appRequest).ts'],
  ['state/**'],
  ['host/**'],
  // Without the two image files, which need the canvas in `src/host`.
  ['enums/**', 'types/**', 'utils/*/**', 'utils/!(request|appRequest|watermarkImage|remoteSignImage).ts'],
].map(paths => paths.map(path => `src/${path}`))
const subpackages = readdirSync('src').filter(name => name.startsWith('package')).map(name => `src/${name}`)

const importZones = [
  ...layers.slice(1).map((target, index) => ({
    target,
    from: layers.slice(0, index + 1).flat(),
    message: 'A layer can only import from lower layers: see "Repository layout" in README.md.',
  })),
  ...['src/pages', ...subpackages].map(target => ({
    target,
    from: subpackages.filter(other => other !== target),
    message: 'In WeChat, only a subpackage itself can load its code. Move it to a lower layer.',
  })),
]

/**
 * Tags that the linter would report as undefined components: elements of the platforms, and the slot for the current
 * page in `App.ku.vue`.
 */
const platformTags = ['cover-image', 'cover-view', 'movable-area', 'movable-view', 'picker-view', 'picker-view-column', 'rich-text', 'root-portal', 'scroll-view', 'swiper', 'swiper-item', 'web-view', 'ww-open-data', 'KuRootView']

/**
 * Rejects imported functions as callbacks of page hooks. The framework binds a callback to the first page that
 * registers it. After this page has closed, the callback no longer runs for other pages.
 */
const handlerPerPage = {
  create: context => ({
    'CallExpression[callee.name=/^on(Load|Show|Ready|Hide|Unload|Mounted|BeforeUnmount|Unmounted)$/] > Identifier.arguments': (node) => {
      const { resolved } = context.sourceCode.getScope(node).references.find(({ identifier }) => identifier === node)
      if (resolved?.defs[0]?.type === 'ImportBinding')
        context.report({ node, message: 'Pass a new function for each page: () => …()' })
    },
  }),
}

export default antfu({
  vue: true,
  typescript: true,
  unocss: false,
  markdown: false,
  ignores: ['dist', 'node_modules'],
}, {
  rules: {
    'no-console': 'off',
    'no-empty-pattern': 'off',
    'vue/no-empty-pattern': 'off',
    'import/no-mutable-exports': 'off',
    'node/prefer-global/buffer': 'off',
    'ts/no-empty-object-type': 'off',
    'ts/no-use-before-define': 'off',
    'antfu/no-top-level-await': 'off',
    'vue/component-tags-order': 'off',
    'vue/custom-event-name-casing': 'off',
    'vue/no-v-text-v-html-on-component': ['error', { allow: ['view'] }],
    'vue/no-undef-components': ['error', { ignorePatterns: [`^(${platformTags.join('|')})$`] }],
    // TopNotice emits an event called "click".
    'vue/no-restricted-v-on': ['error', {
      argument: '/^(click|tap|longpress|touch\\w+)$/',
      element: '/^(?!TopNotice$)[A-Z]/',
      message: 'In mini programs, components receive no taps. Emit a custom event with another name instead.',
    }],
    'vue/no-restricted-syntax': ['error', {
      selector: 'VAttribute[key.name.name="slot"][key.argument.name="formula"][value=null]',
      message: 'Mini programs only render the content of a scoped slot if it accepts the props: #formula="{}".',
    }, {
      selector: 'VElement[name="template"] VText[value=/[<>]/]',
      message: 'Mini programs show &lt; and &gt; instead. Write {{ \'>\' }}.',
    }],
    // A line break inside <text> would be rendered as a space.
    'vue/singleline-html-element-content-newline': 'off',
    'vue/multiline-html-element-content-newline': 'off',
    'perfectionist/sort-imports': 'off',
    'style/max-statements-per-line': 'off',
    'node/prefer-global/process': 'off',
    'no-template-curly-in-string': 'off',
  },
}, {
  // Builds convert newer syntax, but don't add missing functions. `src/host/polyfills.ts` adds some, but not these.
  files: ['src/**'],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-syntax': ['error', {
      selector: 'CallExpression[callee.property.name=/^(at|findLast|findLastIndex|toSorted|toReversed|toSpliced|hasOwn|replaceAll|allSettled)$/]',
      message: 'Older phones lack this function.',
    }],
  },
}, {
  files: ['src/**'],
  plugins: { own: { rules: { 'handler-per-page': handlerPerPage } } },
  rules: { 'own/handler-per-page': 'error' },
}, {
  files: ['src/**/*.vue'],
  ignores: ['src/components/form/TextField.vue'],
  rules: {
    'vue/no-restricted-html-elements': ['error', {
      element: ['input', 'textarea'],
      message: 'Use TextField: it updates its value before the next tap is handled.',
    }],
  },
}, {
  files: ['src/**'],
  ignores: ['**/*.test.ts'],
  plugins: { 'import-x': importX },
  settings: { 'import-x/resolver-next': [createTypeScriptImportResolver()] },
  rules: { 'import-x/no-restricted-paths': ['error', { zones: importZones }] },
})
