import prettier from 'eslint-config-prettier'
import perfectionist from 'eslint-plugin-perfectionist'
import vue from 'eslint-plugin-vue'
import { defineConfig } from 'eslint/config'
import tseslint from 'typescript-eslint'

const VANT = {
  regex: '^vant(/es|/lib)?$',
  message:
    "Take each component from its own file ('vant/es/popup'): the index brings all of them into the first chunk.",
}
const SAMPLE_BACK_END = {
  regex: '/demo-backend(/|$)',
  message: 'The sample back end is never part of the app. Ask it through src/api.',
}

/** The folders of src from the top down: each may import from those after it. */
const LAYERS = ['app', 'pages', 'components', 'utils', 'store', 'api', 'domain', 'core', 'platform']

const importsPointDown = LAYERS.map((layer, place) => {
  const above = LAYERS.slice(0, place)
  const wrongWay = above.length && {
    regex: `^(@|\\.\\.(/\\.\\.)*)/(${above.join('|').replace('pages', 'pages(-\\w+)?')})/`,
    message: `${layer} may import from the folders below it: have this handed in at start, or listen to an event of app-events.ts.`,
  }
  const otherPage = layer === 'pages' && {
    regex: '^@/pages',
    message: 'What pages share lies in components or utils, or in a file beside them, imported by its relative path.',
  }
  return {
    files: [layer === 'pages' ? 'src/pages*/**' : `src/${layer}/**`],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-imports': ['error', { patterns: [VANT, SAMPLE_BACK_END, wrongWay, otherPage].filter(Boolean) }],
    },
  }
})

const AGREEMENTS = [
  {
    selector:
      'CallExpression[callee.name=/^(Number|parseInt)$/] > :matches(Identifier[name=/(^id|Id)$/], MemberExpression[property.name=/(^id|Id)$/])',
    message: 'Identifiers stay as the back end sent them and are compared as text.',
  },
  {
    selector: ':matches(ExportAllDeclaration, ExportNamedDeclaration[source])',
    message: 'No file hands on what another one has: import it from there.',
  },
]

/** These functions show failures to the user themselves and never reject, so nobody has to wait for them. */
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
 * Selects lengths that don't pass through `rpxToPx`. Default values of props are exempt, since the prop is converted
 * where it is bound.
 */
const OUTSIDE_RPX_TO_PX =
  ':not(CallExpression[callee.name=/^(rpxToPx|useFixedBarPadding)$/] *, AssignmentPattern > .right)'
const BOUND_LENGTHS = [
  `Literal[value=/\\drpx\\b/]${OUTSIDE_RPX_TO_PX}`,
  `TemplateElement[value.raw=/(^|\\d)rpx\\b/]${OUTSIDE_RPX_TO_PX}`,
  'VAttribute[directive=false][key.name="style"] > VLiteral[value=/\\drpx\\b/]',
].map((selector) => ({
  selector,
  message: 'The build turns rpx in style sheets only: pass this through rpxToPx of @/core/ui/rpx.',
}))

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
      'no-restricted-syntax': ['error', ...AGREEMENTS],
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
      'no-restricted-syntax': ['error', ...AGREEMENTS, ...BOUND_LENGTHS],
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
