/*
 * Tests the page of seals in a browser: adding one by hand, renaming, deleting and choosing the
 * usual one. Each test starts with a new demo back end whose user has three seals, so the expected
 * counts of 4 and 2 mean one added and one deleted. Failures are queued with `demo.once` just
 * before the step that should meet them.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, lostAnswer, offline, type Send } from '../../tests/demo'
import { button, dialogButton, expectText, expectToast, tap, textsOnPage } from '../../tests/screen'
import SealsPage from './signature.page.vue'

const SEALS = '/pages-user/signature/index'
const LIST = 'app/trade/signature/list'
const IMAGE = 'app/trade/signature/image'
const ADD = 'app/trade/signature'

const { signIn } = startApp({ 'pages-user/signature/index': SealsPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  // Closes the page of the last test first: it might store its draft after `connectDemo` has cleared the storage.
  await relaunch('/pages/index/index')
  demo = connectDemo()
  signIn(demo, '01')
})

const names = () => textsOnPage('article b')
/**
 * Looks only inside the dialog, so that a text field elsewhere on the page can't match.
 */
const nameField = page.getByRole('dialog').getByRole('textbox')
const board = page.getByLabelText('手写签名板')
const consent = page.getByRole('checkbox')

/**
 * Waits until the loading text is gone, so that the tests don't draw or type too early.
 */
async function openBoard() {
  await push(SEALS)
  await tap('＋ 新增签章')
  await expect.element(page.getByText('加载中…')).not.toBeInTheDocument()
}

/** Counts requests. Each `demo.once(path, send)` counts one: it adds an entry to `requests` when it comes. */
function countRequests() {
  const requests: unknown[] = []
  const send = async (answer: Send) => {
    requests.push(1)
    return answer()
  }
  return { requests, send }
}

describe('a new seal', () => {
  // Saving names one problem at a time: first the drawing, then the name, then the consent. Each
  // step here fixes one to reach the next.
  it('says what is missing, and accepts a single dot as a drawing', async () => {
    await openBoard()
    await tap(dialogButton('保存'))
    await expectToast('请先手写签名')
    await tap(board)
    await tap(dialogButton('保存'))
    await expectToast('请给签章起个名')
    await nameField.fill('  ')
    await tap(dialogButton('保存'))
    await expectToast('请给签章起个名')
    await nameField.fill('签合同用')
    await tap(dialogButton('保存'))
    await expectText('请先勾选同意授权')

    // Clearing the board makes the drawing the first missing thing again, though the name is still
    // filled in.
    await tap(dialogButton('清除重写'))
    await tap(dialogButton('保存'))
    await expectToast('请先手写签名')
  })

  it('is created only once after a lost answer, and uploads its picture once', async () => {
    const uploads = countRequests()
    // Queued twice so that a second upload would be counted too; the test expects that only one of
    // them is used.
    demo.once(IMAGE, uploads.send)
    demo.once(IMAGE, uploads.send)
    await openBoard()
    await tap(board)
    await nameField.fill('签合同用')
    await consent.click({ force: true })
    // The seal is created but the page doesn't learn of it. The second save must be recognised as
    // a repeat, so the list grows from 3 to 4 and not to 5.
    demo.once(ADD, lostAnswer)
    await tap(dialogButton('保存'))
    await expectText('网络连接失败，请检查网络后重试')
    await expect.element(dialogButton('保存')).toBeEnabled()
    await tap(dialogButton('保存'))
    await expectText('提交已收到，请在「签章管理」看当前状态')
    await expect.poll(names).toHaveLength(4)
    expect(names().at(-1)).toBe('签合同用')
    expect(uploads.requests).toHaveLength(1)
  })

  it('is not created if the upload returns no URL', async () => {
    await openBoard()
    await tap(board)
    await nameField.fill('签合同用')
    await consent.click({ force: true })
    demo.once(IMAGE, answering(null))
    await tap(dialogButton('保存'))
    await expectText('上传返回异常')
    // The failed upload must not be remembered: the second save uploads again and then creates the
    // seal.
    demo.once(IMAGE, answering('https://oss.example/seal.png'))
    await tap(dialogButton('保存'))
    await expectText('已添加')
    await expect.poll(names).toHaveLength(4)
  })

  it('is not discarded without a question', async () => {
    await openBoard()
    await tap(board)
    await userEvent.keyboard('{Escape}')
    await tap('继续编辑')
    // The complaint is about the name and not the drawing, which proves that the stroke survived
    // the question.
    await tap(dialogButton('保存'))
    await expectToast('请给签章起个名')
    await tap(dialogButton('取消'))
    await tap('放弃')
    // After discarding, the board must open empty, so the drawing is missing again.
    await tap('＋ 新增签章')
    await tap(dialogButton('保存'))
    await expectToast('请先手写签名')
  })
})

describe('existing seals', () => {
  it('can be renamed, but not with an empty name', async () => {
    await push(SEALS)
    await tap(button('改名').first())
    await expect.element(nameField).toHaveValue('我的签名')
    await nameField.fill(' ')
    await tap(dialogButton('保存'))
    await expectToast('请给签章起个名')
    await userEvent.fill(nameField, '秦家旺签名')
    await tap(dialogButton('保存'))
    await expect.poll(() => names()[0]).toBe('秦家旺签名')
  })

  it('are deleted after a question, and only one of them is 常用', async () => {
    await push(SEALS)
    await tap(button('设为常用').first())
    await expectText('已设为常用')
    // The exact match leaves out the buttons labelled 设为常用, which contain the same word.
    await expect.poll(() => page.getByText('常用', { exact: true }).elements()).toHaveLength(1)
    await tap(button('删除').first())
    // Confirms in the dialog; the button tapped before it belongs to the list and has the same
    // label.
    await tap(dialogButton('删除'))
    await expect.poll(names).toHaveLength(2)
  })

  it('can be loaded again after a failure', async () => {
    demo.once(LIST, offline)
    await push(SEALS)
    await tap('重试')
    await expect.poll(names).toHaveLength(3)
  })
})
