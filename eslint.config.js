/*
 * Puts together the lint rules of the project as a flat list, in which a later entry that sets a
 * rule replaces the options an earlier one gave it for the same file. The constants hold patterns
 * and selectors for the `no-restricted-*` rules, each with the message a developer sees.
 * `importsPointDown` turns the order of the folders into one entry per layer.
 */
import prettier from 'eslint-config-prettier'
import perfectionist from 'eslint-plugin-perfectionist'
import vue from 'eslint-plugin-vue'
import { defineConfig } from 'eslint/config'
import tseslint from 'typescript-eslint'

/**
 * Matches the index alone, as `vant`, `vant/es` or `vant/lib`. The `$` lets `vant/es/popup`
 * through.
 */
const VANT = {
  regex: '^vant(/es|/lib)?$',
  message:
    "Import each component from its own file ('vant/es/popup'): the index brings all of them into the first chunk.",
}
const SAMPLE_MARKET = {
  regex: '/demo-backend(/|$)',
  message: 'The sample market is never part of the app. Send requests to it through src/api.',
}

/** The folders of src from the top down: each may import from those after it. */
const LAYERS = ['app', 'pages', 'components', 'utils', 'store', 'api', 'domain', 'core', 'platform']

/**
 * Each entry repeats `VANT` and `SAMPLE_MARKET`, because all patterns of `no-restricted-imports`
 * have to stand in the one entry that applies to a file. Tests are exempt from all of them.
 */
const importsPointDown = LAYERS.map((layer, index) => {
  const above = LAYERS.slice(0, index)
  // For `components`, the folders above are `app` and `pages`, so `@/pages-logistics/x` and
  // `../../app/x` are both refused. The top layer has none above it: its 0 is removed by
  // `filter(Boolean)`.
  const wrongWay = above.length && {
    regex: `^(@|\\.\\.(/\\.\\.)*)/(${above.join('|').replace('pages', 'pages(-\\w+)?')})/`,
    message: `Files in ${layer} may only import from the folders below it. Let the higher folder pass in a function at the start, or listen to an event of app-events.ts.`,
  }
  // A layer isn't among those above itself, so pages need this extra pattern. It also covers
  // folders such as `@/pages-logistics`.
  const otherPage = layer === 'pages' && {
    regex: '^@/pages',
    message:
      'Pages never import each other. Put what they share into components or utils, or into a file beside them, and import that by its relative path.',
  }
  return {
    files: [layer === 'pages' ? 'src/pages*/**' : `src/${layer}/**`],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-imports': ['error', { patterns: [VANT, SAMPLE_MARKET, wrongWay, otherPage].filter(Boolean) }],
    },
  }
})

/**
 * The first selector finds `Number(id)` and `parseInt(row.orderId)`, but not `Number(paid)`: a
 * name must be `id` or end in `Id`. It looks at direct arguments only.
 */
const CODE_RULES = [
  {
    selector:
      'CallExpression[callee.name=/^(Number|parseInt)$/] > :matches(Identifier[name=/(^id|Id)$/], MemberExpression[property.name=/(^id|Id)$/])',
    message: 'Ids stay as the back end sent them. Compare them as text: String(a) === String(b).',
  },
  {
    selector: ':matches(ExportAllDeclaration, ExportNamedDeclaration[source])',
    message: 'Do not re-export: import everything from the file that defines it.',
  },
]

/** These functions show failures to the user themselves and never reject, so they can be called without `await`. */
const NEVER_REJECT = [
  'backToOrHome',
  'dialPhone',
  'goBack',
  'openAuthorizedPdf',
  'openPage',
  'redirectPage',
  'returnOrRedirect',
  'routeScannedCode',
  'scanAndRoute',
  'scanForCode',
]

/**
 * Selects lengths that don't pass through `rpxToPx`. Default values of props are exempt: the component converts the
 * prop when it uses it.
 */
const OUTSIDE_RPX_TO_PX = ':not(CallExpression[callee.name="rpxToPx"] *, AssignmentPattern > .right)'
/**
 * In a template string such as `${size}rpx`, the number is outside the text, so the second
 * selector also accepts `rpx` at the very start of a piece.
 */
const BOUND_LENGTHS = [
  `Literal[value=/\\drpx\\b/]${OUTSIDE_RPX_TO_PX}`,
  `TemplateElement[value.raw=/(^|\\d)rpx\\b/]${OUTSIDE_RPX_TO_PX}`,
  'VAttribute[directive=false][key.name="style"] > VLiteral[value=/\\drpx\\b/]',
].map((selector) => ({
  selector,
  message: 'The build converts rpx in style sheets only. Pass this length through rpxToPx of @/core/ui/rpx.',
}))

/**
 * The entry for `.vue` files lists `CODE_RULES` again, since its `no-restricted-syntax` replaces
 * the general one. `prettier` stays last to switch off rules about formatting that the entries
 * before it turned on.
 */
export default defineConfig(
  { ignores: ['dist', 'tour', 'android', 'ios'] },
  tseslint.configs.recommended,
  vue.configs['flat/recommended'],
  {
    files: ['**/*.{ts,vue}'],
    languageOptions: {
      parserOptions: { parser: tseslint.parser, projectService: true, extraFileExtensions: ['.vue'] },
    },
    rules: {
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'no-restricted-syntax': ['error', ...CODE_RULES],
      '@typescript-eslint/no-floating-promises': [
        'error',
        { allowForKnownSafeCalls: [{ from: 'file', name: NEVER_REJECT }] },
      ],
      '@typescript-eslint/no-unused-vars': 'off', // the type check finds them
    },
  },
  {
    plugins: { perfectionist },
    rules: {
      'perfectionist/sort-imports': [
        'error',
        {
          groups: ['builtin', 'external', 'internal', 'parent', 'sibling'],
          internalPattern: ['^@/'],
          newlinesBetween: 0,
        },
      ],
    },
  },
  {
    files: ['src/**/*.vue'],
    rules: {
      'no-restricted-syntax': ['error', ...CODE_RULES, ...BOUND_LENGTHS],
      'vue/no-restricted-syntax': ['error', ...BOUND_LENGTHS],
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
      'vue/component-name-in-template-casing': ['error', 'kebab-case'],
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
    },
  },
  importsPointDown,
  prettier,
)
