import { app } from '@/app/create-app'
import { watchFirstPage } from '@/app/first-page'
import { launch, prepareFirstPage } from '@/app/launch'
import { followTextSize } from '@/app/text-size'
import { wrongSettings } from '@/env/config'
import { askAheadForHome } from '@/pages/index/use-home-content'
import { typedAddress } from '@/platform/pages/browser-history'
import { isNative } from '@/platform/shell'
import { hideSplash } from '@/platform/system'
import { HOME_PAGE_PATH, pathOf } from '@/routes'

hideSplash() // index.html shows its own by now
followTextSize()

const wrong = wrongSettings(isNative)
if (wrong.length) void import('@/app/invalid-settings').then(({ showWrongSettings }) => showWrongSettings(wrong))
else start()

function start(): void {
  prepareFirstPage()
  if (pathOf(typedAddress()) === HOME_PAGE_PATH) askAheadForHome()
  app.mount('#app')
  setTimeout(() => launch(watchFirstPage())) // the first page has asked its question by then
  // Another user or company in another tab: here, the former one's pages would go on with the data of the next.
  window.addEventListener('storage', ({ key }) => (key === 'token' || key === 'orgId') && location.reload())
}
