/*
 * Renders the agreement page alone, without the app around it, and checks what it shows for
 * complete, sparse, empty and refused answers. Each test connects the demo back end and queues its
 * answer before `open`, because the page sends its request as it opens.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { createFrame, pageFrameKey } from '@/platform/pages/frame'
import { answering, connectDemo, refusing } from '../../../tests/demo'
import { expectText, tap } from '../../../tests/screen'
import Agreement from './agreement.page.vue'

const PATH = 'app/doc/public/service_agreement'

/**
 * The page reads its query from the frame that is provided here, in place of the one that page
 * navigation would supply.
 */
function open(query = '?code=service_agreement') {
  render(Agreement, { global: { provide: { [pageFrameKey]: createFrame(`/pages-user/doc/agreement${query}`) } } })
}

// The second answer is wrapped in `data` and lacks title and version, so a general title and a
// dash stand in. An answer with empty content counts as a failure.
it.each([
  {
    answer: { docTitle: '服务协议', docContent: '正文', docVersion: '2.1', updateTime: '2026-03-01 10:00:00' },
    shows: ['服务协议', '版本 2.1 · 更新于 2026-03-01'],
  },
  { answer: { data: { docContent: '正文' } }, shows: ['协议正文', '版本 —'] },
  { answer: { docContent: '' }, shows: ['协议正文', '文档暂时打不开，请稍后重试'] },
])('shows $shows', async ({ answer, shows }) => {
  connectDemo().once(PATH, answering(answer))
  open()
  for (const text of shows) await expectText(text)
})

it('says why it does not open, and can be loaded again', async () => {
  // The refusal holds for one request, so the reload reaches the demo back end's own document.
  connectDemo().once(PATH, refusing('该文档正在修订'))
  open()
  await expectText('该文档正在修订')
  await tap('重新加载')
  await expectText('一、服务内容')
})

it('sends no request without a code', async () => {
  connectDemo()
  const ask = vi.spyOn(globalThis, 'fetch')
  open('')
  await expectText('文档暂时打不开，请稍后重试')
  expect(ask).not.toHaveBeenCalled()
})
