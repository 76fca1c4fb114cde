import antfu from '@antfu/eslint-config'

const layers = ['(pages|package\\w+)', 'components', 'behaviors', 'app', 'api', 'utils/(request|appRequest)', 'state', 'host', 'rest']
const requests = 'src/utils/{request,appRequest}.ts'
const filesOf = { 'utils/(request|appRequest)': requests, 'rest': 'src/{enums,types,utils}/**' }

/** What a layer may not import: all that stands above it. */
const downwards = layers.slice(1).map((layer, above) => ({
  files: [filesOf[layer] ?? `src/${layer}/**`],
  // Tests may; and photos are drawn on the host's own canvas.
  ignores: ['**/*.test.ts', 'src/utils/{watermarkImage,remoteSignImage}.ts', ...(layer === 'rest' ? [requests] : [])],
  rules: {
    'no-restricted-imports': ['error', { patterns: [{ regex: `^@/(${layers.slice(0, above + 1).join('|')})(/|$)`, message: 'Imports run downwards only: see "Where things are" in the README.' }] }],
  },
}))

/** Elements that the platform and its hosts draw; the linter knows those that HTML or SVG have, too. */
const ownTags = ['cover-image', 'cover-view', 'movable-area', 'movable-view', 'picker-view', 'picker-view-column', 'rich-text', 'scroll-view', 'swiper', 'swiper-item', 'web-view', 'ww-open-data', 'KuRootView']

/** The framework ties a handler to the first page that hands it over: a function that pages share would run for no other one. */
const handlerPerPage = {
  create: context => ({
    'CallExpression[callee.name=/^on(Load|Show|Ready|Hide|Unload|Mounted|BeforeUnmount|Unmounted)$/] > Identifier.arguments': (node) => {
      const { resolved } = context.sourceCode.getScope(node).references.find(({ identifier }) => identifier === node)
      if (resolved?.defs[0]?.type === 'ImportBinding')
        context.report({ node, message: 'Give each page a function of its own: () => …()' })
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
    'vue/no-undef-components': ['error', { ignorePatterns: [`^(${ownTags.join('|')})$`] }],
    // TopNotice emits a "click" of its own.
    'vue/no-restricted-v-on': ['error', {
      argument: '/^(click|tap|longpress|touch\\w+)$/',
      element: '/^(?!TopNotice$)[A-Z]/',
      message: 'Mini programs hand no tap on to a component: it has to emit an event, under another name.',
    }],
    'vue/no-restricted-syntax': ['error', {
      selector: 'VAttribute[key.name.name="slot"][key.argument.name="formula"][value=null]',
      message: 'Mini programs fill a slot that gives something only where that is taken: #formula="{}".',
    }],
    // A line break inside <text> would show as a blank.
    'vue/singleline-html-element-content-newline': 'off',
    'vue/multiline-html-element-content-newline': 'off',
    'perfectionist/sort-imports': 'off',
    'style/max-statements-per-line': 'off',
    'node/prefer-global/process': 'off',
    'no-template-curly-in-string': 'off',
  },
}, {
  // Builds translate the language, but bring no functions that a phone's own script engine lacks.
  files: ['src/**'],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-syntax': ['error', {
      selector: 'CallExpression[callee.property.name=/^(at|findLast|findLastIndex|toSorted|toReversed|toSpliced|hasOwn|replaceAll|allSettled)$/]',
      message: 'Phones from before 2022 do not know this function.',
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
      message: 'TextField takes in what is typed before the tap that follows.',
    }],
  },
}, ...downwards)
