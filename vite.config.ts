import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import pxtorem from 'postcss-pxtorem'
import { defineConfig } from 'vite'
import { demoBackend } from './demo-backend/vite-plugin.ts'
import { firstLoad } from './scripts/first-load.ts'
import { leanIcons } from './scripts/lean-icons.ts'
import { startPage } from './scripts/start-page.ts'

export default defineConfig({
  plugins: [vue({ features: { optionsAPI: false } }), leanIcons(), startPage(), firstLoad(), demoBackend()],
  resolve: {
    alias: [
      { find: '@', replacement: fileURLToPath(new URL('src', import.meta.url)) },
      // Pinia's main file would bring parts of its development tools into the first chunk.
      {
        find: /^pinia$/,
        replacement: fileURLToPath(new URL('node_modules/pinia/dist/pinia.esm-browser.prod.js', import.meta.url)),
      },
      // Our icons are SVG: Vant's icon font would be 27 kB of the first style sheet.
      {
        find: /^.*\/icon\/index\.css$/,
        replacement: fileURLToPath(new URL('src/app/styles/no-icon-font.css', import.meta.url)),
      },
    ],
  },
  build: {
    // The oldest browsers that can run the app. "lib" in tsconfig.json limits the code to what they support.
    target: ['chrome93', 'safari15.4'],
    modulePreload: { polyfill: false },
    rolldownOptions: { checks: { bundlerTimings: false } },
  },
  css: {
    // Converts rpx to rem. `rpxToPx` does the same for styles in templates.
    postcss: { plugins: [pxtorem({ unit: 'rpx', rootValue: 100, propList: ['*'], minPixelValue: 0 })] },
  },
})
