// Hands the built web app, its version and its settings to the projects for Android and iOS: npm run phone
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
  // Only a team that pays Apple can sign this right: without a link, the app does without it.
  ...(VITE_WECHAT_LINK && {
    APP_LINK_HOST: new URL(VITE_WECHAT_LINK).host,
    CODE_SIGN_ENTITLEMENTS: 'App/App.entitlements',
  }),
})

process.argv.push('sync')
await capacitor.run() // its command line wants Node 22, this does not

async function write(file, settings) {
  const lines = Object.entries(settings).map(([name, value = '']) => `${name} = ${value}\n`)
  await writeFile(file, lines.join(''))
}
