/*
 * Renders the notice page on its own and checks the label of its type, its error texts and the
 * retry.
 */
import { it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { createFrame, pageFrameKey } from '@/platform/pages/frame'
import { answering, connectDemo, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import Notice from './detail.page.vue'

const PATH = 'app/notice/9991'

/**
 * The provided frame carries the page address, so the query can be set without starting the whole
 * app.
 */
function open(query = '?id=9991') {
  render(Notice, { global: { provide: { [pageFrameKey]: createFrame(`/pages-user/notice/detail${query}`) } } })
}

const retry = button('重试')

it.each([
  { noticeType: '1', kind: '通知' },
  { noticeType: '2', kind: '公告' },
  { noticeType: undefined, kind: '公告' },
])('shows the type $noticeType as $kind', async ({ noticeType, kind }) => {
  connectDemo().once(PATH, answering({ noticeId: 9991, noticeType, noticeTitle: '开市时间' }))
  open()
  await expectText(kind)
  await expectText('（本条公告没有正文）')
})

// The refusal has HTTP status 200; only the `code` in its body marks it. Each reply is used once,
// so the retry gets the demo's own notice.
it.each([
  { what: 'a lost connection', reply: offline, text: '加载失败，请稍后重试' },
  { what: 'a refusal', reply: async () => Response.json({ code: 500, msg: '公告已归档' }), text: '公告已归档' },
  { what: 'no notice', reply: answering({}), text: '公告不存在或已下架' },
])('reports $what, and can be loaded again', async ({ reply, text }) => {
  connectDemo().once(PATH, reply)
  open()
  await expectText(text)
  await tap(retry)
  await expectText('冬季开市时间调整')
})

it('says that the id is missing', async () => {
  connectDemo()
  open('')
  // A retry can't supply the id, so the message must still be there afterwards.
  await tap(retry)
  await expectText('缺少公告参数')
})
