/*
 * Runs the documents page against the demo back end with a replaced file chooser. It covers
 * uploads that are cancelled, cut off or left without an answer, and the rule for when the back
 * end is asked to create a missing list.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { setViewTenant } from '@/api/finance'
import { listFinanceDocuments } from '@/api/finance-loans'
import DocumentsPage from '@/pages-finance/documents.page.vue'
import { failure } from '@/platform/failure'
import { keepFile } from '@/platform/files'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lostAnswer, offline } from '../../../tests/demo'
import { expectText, tap } from '../../../tests/screen'

/**
 * Vitest moves vi.mock above the imports, so the function that its factory uses has to be created
 * by vi.hoisted.
 */
const { chooseDocument } = vi.hoisted(() => ({ chooseDocument: vi.fn() }))
// Only chooseDocument is replaced. The rest of the module stays real.
vi.mock('@/platform/documents', async (original) => ({ ...(await original<object>()), chooseDocument }))
const { signIn } = startApp({ 'pages-finance/documents/index': DocumentsPage })

const PAPERS = '/pages-finance/documents/index?bizType=PLEDGE&bizId=8001'

it('uploads a document, and retries after a network failure without choosing the file again', async () => {
  const demo = connectDemo()
  signIn(demo, '06')
  await relaunch(PAPERS)
  // The user cancels the first choice. The button has to work again for the second tap.
  chooseDocument.mockRejectedValueOnce(failure('chooseFile', 'cancel'))
  await tap('重新上传')
  chooseDocument.mockResolvedValueOnce({ tempFilePath: keepFile(new Blob(['%PDF']), '合同.pdf'), name: '合同.pdf' })
  demo.once('app/common/oss/upload', offline)
  await tap('重新上传')
  await expectText('「合同.pdf」还没有上传成功。')
  await tap('重试')
  await expect.element(page.getByText('已上传', { exact: true }).first()).toBeVisible()
  await expect.element(page.getByText('待补正')).not.toBeInTheDocument()
  // One call was cancelled and one gave the file. A third would mean that the retry asked for the
  // file again.
  expect(chooseDocument).toHaveBeenCalledTimes(2)
})

it('offers no retry if the file has arrived but the answer was lost', async () => {
  const demo = connectDemo()
  signIn(demo, '06')
  await relaunch(PAPERS)
  // Looks up a document that accepts an upload, because its id is part of the request replaced
  // below.
  const [paper] = (await listFinanceDocuments({ bizType: 'PLEDGE', bizId: 8001 })).filter(({ canUpload }) => canUpload)
  chooseDocument.mockResolvedValueOnce({ tempFilePath: keepFile(new Blob(['%PDF']), '合同.pdf'), name: '合同.pdf' })
  demo.once(`app/finance/documents/${paper!.documentId}/upload`, lostAnswer)
  await tap('重新上传')
  // The document loses 待补正 although the page never got the answer, and no dialog may offer to send
  // the file a second time.
  await expect.element(page.getByText('待补正')).not.toBeInTheDocument()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

it('has the back end create a missing list once, and never while another company is viewed', async () => {
  const demo = connectDemo()
  signIn(demo, '06')
  const inits = vi.fn(answering(null))
  // The list is answered as empty twice, as a bare array and as { list }, so that it is still
  // empty if the page asks again after the creation.
  const openEmpty = async () => {
    demo.once('app/finance/documents', answering([]))
    demo.once('app/finance/documents', answering({ list: [] }))
    demo.once('app/finance/documents/init', inits)
    await relaunch(PAPERS)
    await expectText('暂无资料清单')
  }
  // The viewed company is shared state outside the page. It has to be reset below before the
  // user's own company can be tested.
  setViewTenant({ code: '100104', name: '庆岭葱姜蒜' })
  await openEmpty()
  expect(inits).not.toHaveBeenCalled()
  setViewTenant(null)
  await relaunch('/pages-finance/documents/index?bizId=0')
  await expectText('暂无资料清单')
  await openEmpty()
  // The spy counts over both calls of openEmpty, so its single call belongs to the user's own
  // company.
  expect(inits).toHaveBeenCalledOnce()
})
