/*
 * Builds the linter's settings, most of which say which folder may import from which. Small
 * helpers make bans, each row of `layers` joins a file pattern with its bans, and `layerRules`
 * turns the rows into overrides. A later override replaces the options of the same rule instead of
 * adding to them. Therefore a narrow row repeats the bans of the wider one by spreading `server`
 * or `zod`, and must stand after it. The overrides for tests come behind them all and lift the
 * bans again.
 */
import { defineConfig, type OxlintOverride } from 'oxlint'

/** What a file must not import; "!" makes an exception. Types may come from anywhere. */
const ban = (group: string[], message: string) => ({ group, message, allowTypeImports: true })
type Ban = ReturnType<typeof ban>
const inside = (...folders: string[]) => folders.map((folder) => `**/${folder}/**`)

/**
 * Part of every row by way of `server`, `web` or `zod`. Test files and `testing/` itself escape it
 * by the override at the end that turns the rule off.
 */
const testSupport = ban(['vitest', 'vitest/*', ...inside('testing')], 'This is for tests and testing/ only.')
const web = [testSupport, ban(inside('server'), 'www/ takes nothing from server/.')]
const zod = [...web, ban(inside('app'), 'www/zod/ takes nothing from the app.')]
const views = ['view', 'presenter', 'dialog', 'page']
/** A layer of the part selection, with the layers above it. */
const layer = (name: string, above: string[]): [string, Ban[]] => [
  `www/zod/zaziduvarureriv/${name}/**`,
  [
    ...zod,
    ban(
      [...inside(...above), '!**/*Formula.ts'],
      'enum < model < util < controller < views, but for pure formulas: ask modules.ts at the call.',
    ),
  ],
]

/**
 * Patterns work as in a .gitignore: the first one bans, and those with "!" after it let single
 * files in again, so the order matters.
 */
const server = [
  testSupport,
  ban(
    ['**/www/**', '!**/www/app/shell/resources.ts', '!**/www/**/*Formula.ts'],
    'server/ takes only the table of addresses and files of pure formulas from www/.',
  ),
]
/** The floors of the server: a folder takes nothing from those above it. Files beside these folders serve them all. */
const floors = [
  ['samples', 'sampleCar', 'vehicleCatalogue', 'media'],
  ['costRates', 'contracts'],
  ['calculation'],
  ['valuation', 'conditionReport', 'results'],
  ['offlineService'],
  ['pdf', 'print', 'documents', 'textBlocks'],
  ['handlers', 'web', 'sampleCases'],
]
const floorRules = floors
  .slice(0, -1)
  .map((folders, index): [string, Ban[]] => [
    `server/{${folders.join(',')},}/**`,
    [
      ...server,
      ban(
        [...inside(...floors.slice(index + 1).flat()), '!**/www/**'],
        `A floor takes nothing from those above: ${floors.map((own) => own.join(', ')).join(' < ')}.`,
      ),
    ],
  ])

/** Who may use whom. The last row that fits a file holds. */
const layers: [files: string, bans: Ban[]][] = [
  ['server/**', server],
  ...floorRules,
  [
    'www/app/**',
    [...web, ban(['**/zod/**', '!**/initializeZidadOffline.ts'], 'The app enters www/zod/ by initializeZidadOffline.')],
  ],
  ['www/zod/**', zod],
  ['www/shared/**', [...zod, ban(inside('zod'), 'www/shared/ takes nothing from those who share it.')]],
  [
    'www/zod/global/**',
    [
      ...zod,
      ban(inside('zaziduvarureriv', 'mervalo', 'calcResult', 'standIn'), "global/ takes nothing from a page's folder."),
    ],
  ],
  layer('enum', ['model', 'util', 'controller', ...views]),
  layer('model', ['util', 'controller', ...views]),
  layer('util', ['controller', ...views]),
  layer('controller', views),
]

/**
 * Keeps the order of the rows, on which it depends which bans hold for a file that several
 * patterns fit.
 */
const layerRules = layers.map(([files, patterns]): OxlintOverride => ({
  files: [files],
  rules: { 'no-restricted-imports': ['error', { patterns }] },
}))

const tooNew = 'The oldest browser that the app runs in lacks it.'
/** What the browsers in `scripts/oldestBrowsers.ts` lack of the page. Of the language TypeScript knows only what they have, by its `lib`. */
const newerBrowsers: OxlintOverride = {
  files: ['www/**'],
  rules: {
    'no-restricted-globals': [
      'error',
      ...['URLPattern', 'cookieStore', 'navigation', 'requestIdleCallback', 'scheduler'].map((name) => ({
        name,
        message: tooNew,
      })),
    ],
    'no-restricted-properties': [
      'error',
      { object: 'URL', property: 'parse', message: tooNew },
      ...[
        'bytes',
        'caretPositionFromPoint',
        'getCoalescedEvents',
        'moveBefore',
        'requestClose',
        'startViewTransition',
      ].map((property) => ({ property, message: tooNew })),
    ],
  },
}

/**
 * The order of `overrides` counts: the one for tests must follow `layerRules` and `newerBrowsers`,
 * or its "off" would be overruled and a test could not import Vitest.
 */
export default defineConfig({
  plugins: ['typescript', 'unicorn', 'oxc', 'vue', 'promise', 'import'],
  categories: { correctness: 'error', suspicious: 'warn' },
  rules: {
    'typescript/no-explicit-any': 'error',
    'no-eval': 'error',
    'no-implied-eval': 'error',
    'max-params': ['error', { max: 5 }],
    'import/no-cycle': 'error',
    'import/no-unassigned-import': 'off',
    'import/no-named-as-default': 'off',
    'import/no-named-as-default-member': 'off',
    'no-console': 'off',
    'no-shadow': 'off',
    'no-underscore-dangle': 'off',
    'unicorn/no-array-sort': 'off',
    'unicorn/no-useless-spread': 'off',
    'unicorn/prefer-add-event-listener': 'off',
    'unicorn/consistent-function-scoping': 'off',
    'unicorn/require-module-specifiers': 'off',
    'promise/always-return': 'off',
  },
  overrides: [
    ...layerRules,
    newerBrowsers,
    {
      files: ['**/*.test.ts', '**/testing/**'],
      rules: { 'no-restricted-imports': 'off', 'no-restricted-globals': 'off', 'no-restricted-properties': 'off' },
    },
    // The rows of a table of cases.
    { files: ['**/*.test.ts', 'journeys/**'], rules: { 'max-params': 'off' } },
  ],
  ignorePatterns: ['dist', 'node_modules', '.cache', 'ios', 'android'],
})
