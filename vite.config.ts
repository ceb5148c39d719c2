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
      // The app's icons are SVGs. This leaves out Vant's icon font, which would add 28 kB to the styles.
      {
        find: /^.*\/icon\/index\.css$/,
        replacement: fileURLToPath(new URL('src/app/styles/no-icon-font.css', import.meta.url)),
      },
    ],
  },
  build: {
    // The oldest browsers that can run the app. "lib" in tsconfig.json keeps newer JavaScript out of the code.
    target: ['chrome93', 'safari15.4'],
    modulePreload: { polyfill: false },
    rolldownOptions: { checks: { bundlerTimings: false } },
  },
  css: {
    // Converts rpx to rem in style sheets. For styles in templates, there is `rpxToPx`.
    postcss: { plugins: [pxtorem({ unit: 'rpx', rootValue: 100, propList: ['*'], minPixelValue: 0 })] },
  },
})
