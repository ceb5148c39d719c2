import { availableParallelism } from 'node:os'
import { resolve } from 'node:path'
import { playwright } from '@vitest/browser-playwright'
import { mergeConfig } from 'vite'
import { defineConfig } from 'vitest/config'
import { requireChineseFont, requireChromium } from './scripts/chromium.ts'
import { MARKET_BUNDLE } from './tests/market-bundle.ts'
import viteConfig from './vite.config.ts'

requireChineseFont()

/**
 * Whether the tests run once, without watch mode. Browser tests then load the sample market as a bundle, since its
 * files don't change.
 */
const runsOnce = process.argv.includes('run')
const MARKET_AS_ONE_FILE = { find: /^\..*\/demo-backend\/([\w/-]+)$/, replacement: resolve(MARKET_BUNDLE, '$1.js') }

/** How long browser tests wait until a tap or an expectation succeeds. On a busy machine a tap takes seconds. */
const PATIENCE_MS = 15_000

export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      maxConcurrency: availableParallelism(), // a phone for each core: more would only wait for each other
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            include: ['{src,demo-backend,scripts}/**/*.test.ts'],
            exclude: ['**/*.browser.test.ts'],
            setupFiles: ['tests/clock.ts', 'tests/unit-setup.ts'],
          },
        },
        {
          extends: true,
          // Replaces modules by aliases, because `vi.mock` turns off the browser's cache.
          resolve: {
            alias: [
              { find: /^\.\/load-page$/, replacement: resolve('tests/load-page.ts') },
              ...(runsOnce ? [MARKET_AS_ONE_FILE] : []),
            ],
          },
          test: {
            name: 'browser',
            globalSetup: runsOnce ? ['tests/market-bundle.ts'] : [],
            include: ['{src,tests}/**/*.browser.test.ts'],
            setupFiles: ['tests/clock.ts'],
            testTimeout: 60_000,
            expect: { poll: { timeout: PATIENCE_MS } },
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({
                actionTimeout: PATIENCE_MS, // without it, `expect.element` ignores its timeout, too
                launchOptions: { executablePath: requireChromium() },
                contextOptions: { reducedMotion: 'reduce' },
              }),
              instances: [{ browser: 'chromium', viewport: { width: 375, height: 812 } }],
            },
          },
        },
        {
          extends: true,
          test: {
            name: 'pages',
            include: ['tests/*.test.ts'],
            globalSetup: ['tests/built-app.ts'],
            testTimeout: 120_000, // at first all phones load the app at once
            expect: { poll: { timeout: 60_000 } }, // pages can take that long on a busy machine
            sequence: { groupOrder: 1 }, // after the others: it keeps all cores busy
          },
        },
      ],
    },
  }),
)
