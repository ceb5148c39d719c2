import { app } from '@/app/create-app'
import { watchFirstPage } from '@/app/first-page'
import { launch, prepareFirstPage } from '@/app/launch'
import { followTextSize } from '@/app/text-size'
import { wrongSettings } from '@/env/config'
import { preloadHome } from '@/pages/index/use-home-content'
import { typedAddress } from '@/platform/pages/browser-history'
import { isNative } from '@/platform/shell'
import { hideSplash } from '@/platform/system'
import { HOME_PAGE_PATH, pathOf } from '@/routes'

hideSplash() // the native one, since index.html shows a splash screen of its own
followTextSize()

const wrong = wrongSettings(isNative)
if (wrong.length) void import('@/app/invalid-settings').then(({ showInvalidSettings }) => showInvalidSettings(wrong))
else start()

function start(): void {
  prepareFirstPage()
  if (pathOf(typedAddress()) === HOME_PAGE_PATH) preloadHome()
  app.mount('#app')
  setTimeout(() => launch(watchFirstPage())) // later, so that the requests of the home tab go out first
  // Reloads when the user or the company changes in another browser tab: the open pages would mix the data of both.
  window.addEventListener('storage', ({ key }) => (key === 'token' || key === 'orgId') && location.reload())
}
