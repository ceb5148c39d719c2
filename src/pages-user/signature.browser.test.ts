import { beforeEach, describe, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, cut, offline, type Send } from '../../tests/demo'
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

const button = (name: string) => page.getByRole('button', { name, exact: true })
const inSheet = (name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true })
const said = (text: string) => expect.element(page.getByText(text, { exact: true }).last()).toBeVisible()
const names = () => [...document.querySelectorAll('.frame.shown article b')].map((name) => name.textContent)
const nameField = page.getByRole('dialog').getByRole('textbox')
const board = page.getByLabelText('手写签名板')
const consent = page.getByRole('checkbox')

async function openBoard() {
  await push(SEALS)
  await button('＋ 新增签章').click()
  await expect.element(page.getByText('加载中…')).not.toBeInTheDocument()
}

/** Pass `send` to `demo.once`: it records in `bodies` that a request has reached the back end. */
function counted() {
  const bodies: unknown[] = []
  const send = async (answer: Send) => {
    bodies.push(1)
    return answer()
  }
  return { bodies, send }
}

describe('a new seal', () => {
  it('says what is missing, and accepts a single dot as a drawing', async () => {
    await openBoard()
    await inSheet('保存').click()
    await said('请先手写签名')
    await board.click()
    await inSheet('保存').click()
    await said('请给签章起个名')
    await nameField.fill('  ')
    await inSheet('保存').click()
    await said('请给签章起个名')
    await nameField.fill('签合同用')
    await inSheet('保存').click()
    await said('请先勾选同意授权')

    await inSheet('清除重写').click()
    await inSheet('保存').click()
    await said('请先手写签名')
  })

  it('is created only once after a lost answer, and uploads its picture once', async () => {
    const uploads = counted()
    demo.once(IMAGE, uploads.send)
    demo.once(IMAGE, uploads.send)
    await openBoard()
    await board.click()
    await nameField.fill('签合同用')
    await consent.click({ force: true })
    demo.once(ADD, cut)
    await inSheet('保存').click()
    await said('网络连接失败，请检查网络后重试')
    await expect.element(inSheet('保存')).toBeEnabled()
    await inSheet('保存').click()
    await said('提交已收到，请在「签章管理」看当前状态')
    await expect.poll(names).toHaveLength(4)
    expect(names().at(-1)).toBe('签合同用')
    expect(uploads.bodies).toHaveLength(1)
  })

  it('is not created if the upload returns no URL', async () => {
    await openBoard()
    await board.click()
    await nameField.fill('签合同用')
    await consent.click({ force: true })
    demo.once(IMAGE, answering(null))
    await inSheet('保存').click()
    await said('上传返回异常')
    demo.once(IMAGE, answering('https://oss.example/seal.png'))
    await inSheet('保存').click()
    await said('已添加')
    await expect.poll(names).toHaveLength(4)
  })

  it('is not discarded without a question', async () => {
    await openBoard()
    await board.click()
    await userEvent.keyboard('{Escape}')
    await button('继续编辑').click()
    await inSheet('保存').click()
    await said('请给签章起个名')
    await inSheet('取消').click()
    await button('放弃').click()
    await button('＋ 新增签章').click()
    await inSheet('保存').click()
    await said('请先手写签名')
  })
})

describe('existing seals', () => {
  it('can be renamed, but not with an empty name', async () => {
    await push(SEALS)
    await button('改名').first().click()
    await expect.element(nameField).toHaveValue('我的签名')
    await nameField.fill(' ')
    await inSheet('保存').click()
    await said('请给签章起个名')
    await userEvent.fill(nameField, '秦家旺签名')
    await inSheet('保存').click()
    await expect.poll(() => names()[0]).toBe('秦家旺签名')
  })

  it('are deleted after a question, and only one of them is 常用', async () => {
    await push(SEALS)
    await button('设为常用').first().click()
    await said('已设为常用')
    await expect.poll(() => page.getByText('常用', { exact: true }).elements()).toHaveLength(1)
    await button('删除').first().click()
    await inSheet('删除').click()
    await expect.poll(names).toHaveLength(2)
  })

  it('can be loaded again after a failure', async () => {
    demo.once(LIST, offline)
    await push(SEALS)
    await button('重试').click()
    await expect.poll(names).toHaveLength(3)
  })
})
