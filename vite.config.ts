import vue from '@vitejs/plugin-vue'
import { playwright } from '@vitest/browser-playwright'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import packageInfo from './package.json' with { type: 'json' }
import { chunkOf, startOf } from './scripts/chunks.ts'
import { compressFiles } from './scripts/compressFiles.ts'
import { licences } from './scripts/licences.ts'
import { appTexts } from './scripts/appTexts.ts'
import { mapsPolicy } from './scripts/mapsPolicy.ts'
import { oldestBrowsers } from './scripts/oldestBrowsers.ts'
import { pageFiles } from './scripts/pageFiles.ts'
import { pdfFiles } from './scripts/pdfFiles.ts'
import { panelsAhead } from './scripts/panelsAhead.ts'
import { serviceWorker } from './scripts/serviceWorker.ts'
import { installedChromium } from './scripts/setup.mjs'
import { shellServers } from './scripts/shellServers.ts'
import { startPage } from './scripts/startPage.ts'
import { testerPage } from './scripts/testerPage.ts'

const file = (name: string) => fileURLToPath(new URL(name, import.meta.url))

const pages = {
  index: file('www/index.html'),
  vorAzUveMobile: file('www/vorAzUveMobile.html'),
  costRatesMobile: file('www/costRatesMobile.html'),
  costRatesMobileCH: file('www/costRatesMobileCH.html'),
  graphicsLoader: file('www/graphicsLoader.html'),
  pdfViewer: file('www/pdfViewer.html'),
  web: file('www/web.html'),
}
const otherPages = Object.values(pages).filter((page) => page !== pages.index)

const chromium = playwright({
  launchOptions: { executablePath: installedChromium(), args: ['--no-sandbox'] },
})

/** Milliseconds. Some tests walk through hundreds of cases, which takes a while on a busy machine. */
const testTimeout = 60_000
const hookTimeout = 60_000
const poll = { timeout: 15_000 }
const setupFiles = ['www/zod/testing/englishPage.ts', 'www/zod/testing/patience.ts']

export default defineConfig({
  root: file('www'),
  publicDir: file('www/public'),
  // Runs side by side each need a folder of their own.
  cacheDir: process.env.VITE_CACHE ?? file('.cache/vite'),
  plugins: [
    vue({ template: { compilerOptions: { isCustomElement: (tag) => /^(swiper-|ion-datetime$)/.test(tag) } } }),
    pageFiles(),
    pdfFiles(),
    appTexts(),
    mapsPolicy(),
    shellServers(),
    startPage(),
    panelsAhead(),
    licences(),
    serviceWorker(),
    compressFiles(),
  ],
  define: {
    __APP_VERSION__: JSON.stringify(packageInfo.version),
    // Parts of the translation library that the app doesn't use.
    __VUE_I18N_LEGACY_API__: false,
    __VUE_I18N_FULL_INSTALL__: false,
  },
  build: {
    outDir: file('dist'),
    emptyOutDir: true,
    target: Object.entries(oldestBrowsers).map((nameAndVersion) => nameAndVersion.join('')),
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 2000,
    rollupOptions: {
      // Ionic doesn't say so itself; without it every one of its components is part of the start page.
      treeshake: { moduleSideEffects: [{ test: /@ionic\/core\/components\//, sideEffects: false }] },
      input: pages,
      // Modules are found by name, also those that their neighbours import.
      checks: { ineffectiveDynamicImport: false, pluginTimings: false },
      output: {
        codeSplitting: {
          groups: [
            { name: chunkOf, debugName: 'bundles', includeDependenciesRecursively: false },
            { name: startOf(pages.index, otherPages), debugName: 'start', includeDependenciesRecursively: false },
          ],
        },
      },
    },
  },
  test: {
    root: file('.'),
    projects: [
      {
        extends: true,
        test: {
          name: 'node',
          // A thread for each file starts twice as fast as a process.
          pool: 'threads',
          setupFiles,
          testTimeout,
          hookTimeout,
          environment: 'node',
          include: ['{www,server,scripts}/**/*.test.ts'],
          exclude: ['**/*.page.test.ts', '**/node_modules/**'],
        },
      },
      {
        extends: true,
        plugins: [testerPage()],
        // A package found only while a test runs would reload the page under the test.
        optimizeDeps: { entries: ['www/app/main.ts', 'www/**/*.page.test.ts'] },
        test: {
          name: 'page',
          setupFiles: [...setupFiles, 'www/zod/testing/sharedTab.ts'],
          include: ['www/**/*.page.test.ts'],
          testTimeout,
          hookTimeout,
          expect: { poll },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: chromium,
            commands: { restPointer: ({ page }) => page.mouse.move(-1, -1) },
            instances: [{ browser: 'chromium', viewport: { width: 1180, height: 820 } }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          pool: 'threads',
          environment: 'node',
          include: ['journeys/**/*.journey.ts'],
          testTimeout: 120_000,
          expect: { poll },
          hookTimeout,
          setupFiles: ['journeys/noUncaughtErrors.ts'],
          // Each file has a server and a browser of its own.
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
