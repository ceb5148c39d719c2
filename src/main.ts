import { app } from '@/app/create-app'
import { watchFirstPage } from '@/app/first-page'
import { launch, prepareFirstPage } from '@/app/launch'
import { settingProblems } from '@/env/config'
import { isNative } from '@/platform/shell'
import { hideSplash } from '@/platform/system'

hideSplash() // index.html shows its own by now

const problems = settingProblems(isNative)
if (problems.length) showProblems()
else start()

function start(): void {
  prepareFirstPage()
  app.mount('#app') // here the first page asks its question, before all that launch() asks
  launch(watchFirstPage())
}

function showProblems(): void {
  const text = ['应用的配置有误，无法启动：', ...problems].join('\n\n')
  console.error(text)
  const page = document.createElement('pre')
  page.style.cssText = 'padding: 48px 24px; white-space: pre-wrap'
  page.textContent = text
  document.body.replaceChildren(page)
}
