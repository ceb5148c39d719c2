// Copies the built web app, its version and its settings into the Android and iOS projects: npm run phone
import { readFile, writeFile } from 'node:fs/promises'
import capacitor from '@capacitor/cli'
import { loadEnv } from 'vite'

const { version } = JSON.parse(await readFile('package.json', 'utf8'))
const [, code] = /name="version" content="(\d+)"/.exec(await readFile('dist/index.html', 'utf8'))
const { VITE_WECHAT_LINK, WECHAT_APP_ID, APPLE_TEAM } = loadEnv('production', '.', '')

await write('android/version.properties', { name: version, code })
await write('ios/settings.xcconfig', {
  MARKETING_VERSION: version,
  CURRENT_PROJECT_VERSION: code,
  DEVELOPMENT_TEAM: APPLE_TEAM,
  WECHAT_SCHEME: WECHAT_APP_ID || '$(PRODUCT_BUNDLE_IDENTIFIER)',
  // Web links that open the app need an entitlement, and that needs a paid Apple developer account. So it is left out
  // if the settings have no such link.
  ...(VITE_WECHAT_LINK && {
    APP_LINK_HOST: new URL(VITE_WECHAT_LINK).host,
    CODE_SIGN_ENTITLEMENTS: 'App/App.entitlements',
  }),
})

process.argv.push('sync')
await capacitor.run() // not by its command line, which needs Node 22

async function write(file, settings) {
  const lines = Object.entries(settings).map(([name, value = '']) => `${name} = ${value}\n`)
  await writeFile(file, lines.join(''))
}
