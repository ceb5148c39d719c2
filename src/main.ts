import { app } from '@/app/create-app'
import { watchFirstPage } from '@/app/first-page'
import { launch, prepareFirstPage } from '@/app/launch'
import { settingProblems } from '@/env/config'
import { askAheadForHome } from '@/pages/index/index/use-home-content'
import { typedAddress } from '@/platform/pages/browser-history'
import { isNative } from '@/platform/shell'
import { hideSplash } from '@/platform/system'
import { HOME_PAGE_PATH, pathOf } from '@/routes'

hideSplash() // index.html shows its own by now

const problems = settingProblems(isNative)
if (problems.length) showProblems()
else start()

function start(): void {
  prepareFirstPage()
  if (pathOf(typedAddress()) === HOME_PAGE_PATH) askAheadForHome()
  app.mount('#app')
  setTimeout(() => launch(watchFirstPage())) // the first page has asked its question by then
  // Signed in or out in another tab: here, the former user's pages would go on with the data of the next.
  window.addEventListener('storage', ({ key }) => key === 'token' && location.reload())
}

function showProblems(): void {
  const text = ['应用的配置有误，无法启动：', ...problems].join('\n\n')
  console.error(text)
  const page = document.createElement('pre')
  page.style.cssText = 'padding: 48px 24px; white-space: pre-wrap'
  page.textContent = text
  document.body.replaceChildren(page)
}
