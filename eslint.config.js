/*
 * Sets up linting for the whole project: shared presets come first, then the project's own rules,
 * then bans on imports that differ by folder. Before any of that is exported, TypeScript's file
 * reader is replaced, so that the typed promise rules see the script of a .vue file instead of its
 * markup. The import bans come from one ordered list of folders. Helpers turn a folder's position
 * in it into patterns, and the exported list applies them to each folder.
 */
import js from '@eslint/js'
import { defineConfig } from 'eslint/config'
import vue from 'eslint-plugin-vue'
import accessibility from 'eslint-plugin-vuejs-accessibility'
import ts from 'typescript-eslint'
import typescript from 'typescript'

// TypeScript reads .vue files as the script that their parser makes of them. Otherwise it would check the whole app again for each.
const { parser: vueParser } = vue.configs['flat/base'].find(({ languageOptions }) => languageOptions?.parser).languageOptions
/**
 * Gets the script by letting the Vue parser run and listening in. The inner parser notes the code
 * it is given when projectService is set, then parses without that flag, so no typed project is
 * started from within a file read. If no such call comes, the result is an empty string.
 */
function scriptOf(text) {
  let script = ''
  const parseForESLint = (code, { projectService, ...options }) => {
    if (projectService) script = code
    return ts.parser.parseForESLint(code, options)
  }
  // The tree is thrown away; the call matters for what it stores in script. The invented path just
  // has to end in .vue.
  vueParser.parseForESLint(text, { filePath: 'any.vue', sourceType: 'module', parser: { parseForESLint }, projectService: true })
  return script
}
const { sys } = typescript
/**
 * Keeps the original reader, which the replacement calls. Without this copy it would call itself
 * endlessly.
 */
const { readFile } = sys
// Replaces the reader on the sys object that TypeScript's users share. An undefined or empty text
// is passed on as it is, so a missing file still looks missing.
sys.readFile = (path, encoding) => {
  const text = readFile(path, encoding)
  return text && path.endsWith('.vue') ? scriptOf(text) : text
}

// Imports point downwards. Nothing imports app.
const floors = ['app', 'parts', 'ui', 'screens', 'config', 'core', 'platform', 'records', 'lib']
/**
 * Gives the floors that a folder may not import from: above('ui') is app and parts, above('app')
 * is empty. The name must be in floors, because indexOf would give -1 and slice would return all
 * but the last.
 */
const above = (floor) => floors.slice(0, floors.indexOf(floor))
const way = `Imports point downwards: ${floors.join(' → ')}.`

// Plain code runs without a browser. It may import these, and types from everywhere below it.
const plain = ['screens', 'config', 'records', 'lib']
/**
 * Matches the packages vue and vant by their full names, and relative paths into app, parts, ui,
 * core or platform, such as '../core/x'.
 */
const plainOnly = {
  regex: `^(vue|vant)$|^(\\.\\./)+(${floors.filter((floor) => !plain.includes(floor)).join('|')})/`,
  allowTypeImports: true,
  message: `Plain code may only import ${plain.join(', ')}.`,
}

/**
 * Builds one config entry. Where two entries match the same file, the later options of a rule
 * replace the earlier ones, so all patterns for a folder belong in one call.
 */
const imports = (files, patterns) => ({
  files: files.map((folder) => `${folder}/**/*.{ts,vue}`),
  rules: { '@typescript-eslint/no-restricted-imports': ['error', { patterns }] },
})
/**
 * Matches paths that climb out with '../' and then enter one of the folders: for app, '../app' and
 * '../../app/x' match, but '../apple' and './app' don't.
 */
const notFrom = (folders) => ({ regex: `^(\\.\\./)+(${folders.join('|')})(/|$)`, message: way })
const outside = ['demo', 'journeys', 'scripts', 'legacy']

/**
 * Order counts: later entries override earlier ones, so the exceptions for test pages and test
 * files stand after the rules they switch off. Screens may take types from core and platform,
 * since plainOnly lets types through, but nothing from app, parts or ui, which notFrom bans
 * outright.
 */
export default defineConfig(
  { ignores: ['dist/', 'test-results/', 'playwright-report/', '.cache/'] },
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/essential'],
  accessibility.configs['flat/recommended'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },

  {
    rules: {
      // TypeScript checks names.
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': 'off',
      'vue/multi-word-component-names': 'off',

      // External text is never executed or rendered as markup.
      'no-eval': 'error',
      'no-implied-eval': 'error',
      'no-new-func': 'error',
      'no-script-url': 'error',
      'vue/no-v-html': 'error',
      'no-restricted-properties': ['error',
        ...['innerHTML', 'outerHTML', 'insertAdjacentHTML'].map((property) => ({ property, message: 'Set textContent.' })),
        { object: 'document', property: 'write' },
      ],

      // Links between two records are exempt: repeating them changes nothing.
      'no-restricted-syntax': ['error', {
        selector: "CallExpression[callee.name='request'][arguments.0.value=/^(?!CustomerBind).*New$/]",
        message: 'Sent again after a lost answer, it makes two: newRecord(…) makes it once.',
      }],

      'array-callback-return': 'error',
      'eqeqeq': ['error', 'always', { null: 'ignore' }],
      'no-constructor-return': 'error',
      'no-empty-pattern': ['error', { allowObjectPatternsAsParameters: true }],
      'no-promise-executor-return': 'off',
      'no-self-compare': 'error',
      'no-template-curly-in-string': 'error',
      'no-throw-literal': 'error',
      'no-unreachable-loop': 'error',
      'no-var': 'error',
      'prefer-const': 'error',
      'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }],
      'vue/no-ref-object-reactivity-loss': 'error',
      'vue/no-restricted-static-attribute': ['error', { key: 'clearable', element: 'Field', message: 'A swipe would empty it: take ClearableField.' }],
      'vue/no-template-target-blank': 'error',
      'vue/no-unused-refs': 'error',
      'vue/no-use-v-else-with-v-for': 'error',
      'vue/no-useless-mustaches': 'error',
      'vue/require-typed-ref': 'error',

      // What can be tapped is a button, and fields and pictures have a name.
      'vuejs-accessibility/label-has-for': ['error', { required: { some: ['nesting', 'id'] } }],
      'vuejs-accessibility/media-has-caption': 'off',
      'vuejs-accessibility/no-static-element-interactions': 'off',

      // House style
      'comma-dangle': ['error', 'always-multiline'],
      'indent': ['error', 2, { SwitchCase: 1, ignoredNodes: ['TemplateLiteral *'] }],
      'no-extra-semi': 'error',
      'no-trailing-spaces': 'error',
      'eol-last': 'error',
      'quotes': ['error', 'single', { avoidEscape: true }],
      'semi': ['error', 'never', { beforeStatementContinuationChars: 'always' }],
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
      'vue/component-name-in-template-casing': 'error',
      'vue/html-indent': 'error',
      'vue/html-quotes': 'error',
    },
  },

  // Test pages print values as <output>.
  { files: ['journeys/pages/*.vue'], rules: { 'vuejs-accessibility/form-control-has-label': 'off' } },

  {
    // A missing `await`. Only types tell.
    files: ['**/*.{ts,vue}'],
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: ['.vue'] } },
    rules: {
      '@typescript-eslint/await-thenable': 'error',
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-promises': 'error',
    },
  },

  ...['parts', 'ui', 'core', 'platform'].map((floor) => imports([floor], [notFrom([...above(floor), ...outside])])),
  ...['records', 'lib'].map((floor) => imports([floor], [notFrom([...above(floor), ...outside]), plainOnly])),
  imports(['app'], [notFrom(['app', ...outside])]),
  imports(['screens'], [notFrom([...above('screens'), ...outside]), plainOnly]),
  // Tables name the icons of ui.
  imports(['config'], [notFrom(['app', 'parts', 'screens', ...outside]), plainOnly]),
  { files: ['**/*.test.ts'], rules: { '@typescript-eslint/no-restricted-imports': 'off' } },
)
