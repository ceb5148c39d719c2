/*
 * Runs the scan page in a browser against a demo back end with a fake camera, and checks that
 * scans and actions survive bad connections without being counted twice. Tests arm a single
 * failure with demo.once, act through the page, and then compare three things: the text on screen,
 * the scans still in storage, and the scans the back end has recorded. The lost answers matter
 * most, since the back end has then done the work while the page believes it failed.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { activeCompanyCode } from '@/core/session/current-user'
import { relaunch } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import { findDocument } from '../../demo-backend/warehouse/documents'
import { scans, tasks } from '../../demo-backend/warehouse/scans'
import { startApp } from '../../tests/app'
import {
  connectDemo,
  lostAnswer,
  expired,
  lateAnswer,
  offline,
  refusing,
  type Send,
  serverError,
} from '../../tests/demo'
import { button, expectText, tap, waitAfterRefresh } from '../../tests/screen'
import ScanPage from './scan.page.vue'

/**
 * vi.mock is moved above the imports, so the object it returns has to be created by vi.hoisted to
 * exist by then.
 */
const camera = vi.hoisted(() => ({ canScan: () => true, scan: vi.fn<() => Promise<string>>() }))
vi.mock('@/platform/scanner', () => camera)
const { signIn } = startApp({ 'pages-logistics/scan/index': ScanPage })

const SCAN_PAGE = '/pages-logistics/scan/index'
const RESOLVE = 'app/warehouse/scan/resolve'
const busy = refusing('系统繁忙，请稍后再试')

let demo: ReturnType<typeof connectDemo>
let countedBefore = 0
/**
 * Counts only what was recorded since the test began, so scans already present in the demo data
 * don't matter.
 */
const counted = () => scans(demo.market).length - countedBefore
/**
 * Lists all codes in storage, including those of other users and those being sent right now.
 */
const waiting = () => (getStored('warehouse_scan_pending') || []).map(({ code }) => code)

beforeEach(() => {
  // Drops camera answers that an earlier test queued but never used.
  camera.scan.mockReset()
  demo = connectDemo('07')
  signIn(demo, '07')
  countedBefore = scans(demo.market).length
})

async function scan(code: string) {
  camera.scan.mockResolvedValueOnce(code)
  await tap('扫码')
}

it('counts each scan once, even if requests fail or answers are lost', async () => {
  await relaunch(SCAN_PAGE)
  // None of the four settles a scan, so each one adds an entry to the storage. Only lostAnswer
  // reaches the count, which is why it is 1 further down.
  const mishaps: ((send: Send) => Promise<Response>)[] = [offline, lostAnswer, serverError, busy]
  for (const [index, happen] of mishaps.entries()) {
    demo.once(RESOLVE, happen)
    await scan(`P01-${index + 1}`)
    await expectText(new RegExp(`待补传扫码 ${index + 1} 条`))
  }
  // The first stored scan meets the missing network, and the queue stops there instead of trying
  // the other three.
  demo.once(RESOLVE, offline)
  await tap('重试')
  await expectText('仍有未补传记录')

  // The stored entry still has its key, so the repeated scan is sent under the same key and the
  // back end doesn't count it again.
  await scan('P01-2') // sent before, but the answer was lost
  await expectText('4号监管库 P01-2')
  await expectText(/待补传扫码 3 条/)
  expect(counted()).toBe(1)

  const late = lateAnswer()
  demo.once(RESOLVE, late.answer)
  await scan('P01-5')
  expect(waiting()).toEqual(['P01-1', 'P01-3', 'P01-4', 'P01-5']) // all are stored, in case the app is closed now

  // P01-5 is still on its way, so the reopened page skips it and sends only the other three.
  await relaunch(SCAN_PAGE)
  await expectText('已自动补传 3 条')
  late.arrive()
  await expect.poll(waiting).toEqual([])
  // P01-1 to P01-5, each counted once.
  expect(counted()).toBe(5)
  // The former entry was removed when its answer came, so this scan gets a new key and counts as
  // the sixth.
  await scan('P01-2') // another scan of the same place
  await expect.poll(counted).toBe(6)
})

it('sends the stored scans of this user, and lists the refused ones', async () => {
  // The first entry names no user and counts as the current one's. The second belongs to somebody
  // else and must stay. The third is sent, but its code is refused.
  setStored('warehouse_scan_pending', [
    { code: 'P01-1', at: 1 },
    { code: 'P01-2', at: 2, userId: '106', key: 'scan-2' },
    { code: 'X9', at: 3, userId: '107', key: 'scan-3' },
  ])
  await relaunch(SCAN_PAGE)
  await expectText(/1 条补传未被接受/)
  await expectText('X9')
  expect(waiting()).toEqual(['P01-2'])
  // P01-1 and X9: the demo back end records the refused scan, too.
  expect(counted()).toBe(2)
})

it('sends only the stored scans of the current company', async () => {
  // Replaces the user signed in by beforeEach. The first entry below names another company than
  // the active one and must stay in storage.
  signIn(demo, '01')
  const company = activeCompanyCode()
  setStored('warehouse_scan_pending', [
    { code: 'P01-1', at: 1, userId: '101', key: 'scan-1', company: '100102' },
    { code: 'P01-2', at: 2, userId: '101', key: 'scan-2', company },
  ])
  await relaunch(SCAN_PAGE)
  await expect.poll(waiting).toEqual(['P01-1'])
})

it('counts the code in the page address once, even after a reload', async () => {
  for (const _ of ['opened', 'reloaded']) {
    await relaunch(`${SCAN_PAGE}?code=P01-1`)
    await expectText('4号监管库 P01-1')
  }
  expect(counted()).toBe(1)
})

it('keeps the stored scans when the session has expired', async () => {
  await relaunch(SCAN_PAGE)
  const stored = ['P01-1', 'P01-2'].map((code) => ({ code, at: 1, userId: '107', key: `scan-${code}` }))
  setStored('warehouse_scan_pending', stored)
  demo.once(RESOLVE, expired)
  await relaunch(SCAN_PAGE)
  await expect.poll(() => getStored('token')).toBe('')
  // Sending writes the entry back with the current user and company merged in, so the stored
  // objects may have more fields than the originals.
  expect(getStored('warehouse_scan_pending')).toMatchObject(stored)

  // The same user signs in again, so both entries are theirs once more and go out when the page is
  // shown.
  signIn(demo, '07')
  await relaunch(SCAN_PAGE)
  await expectText('已自动补传 2 条')
  expect(counted()).toBe(2)
})

it('shows the newest scan, even if an older one is answered later', async () => {
  await relaunch(SCAN_PAGE)
  // The typed code is held back while the camera scan is answered at once, so the answers arrive
  // in the reverse order.
  const late = lateAnswer()
  demo.once(RESOLVE, late.answer)
  const field = page.getByPlaceholder('扫码或输入编码')
  await field.fill('P01-1')
  await userEvent.keyboard('{Enter}')
  await scan('P01-2')
  await expectText('4号监管库 P01-2')
  late.arrive()
  await expect.poll(counted).toBe(2)
  await expectText('4号监管库 P01-2')
})

it('hides the actions of the former code while another one is looked up', async () => {
  const [first, second] = tasks(demo.market)
  await relaunch(`${SCAN_PAGE}?code=${first!.taskNo}`)
  const startButton = button('开始任务')
  await expect.element(startButton).toBeVisible()
  // With the second answer pending, the page must not offer 开始任务, as a tap would concern the first
  // task.
  const late = lateAnswer()
  demo.once(RESOLVE, late.answer)
  await scan(second!.taskNo)
  await expect.element(startButton).not.toBeInTheDocument()
  late.arrive()
  await expectText(second!.taskNo)
})

it('shows the next action after a lost answer, and if someone else was faster', async () => {
  const task = tasks(demo.market)[0]!
  await relaunch(`${SCAN_PAGE}?code=${task.taskNo}`)
  demo.once('app/warehouse/work/task/start', lostAnswer)
  await tap('开始任务')
  await expect.element(button('完成任务')).toBeVisible()
  // The start did reach the back end; only its answer was lost. The page therefore has to offer
  // the next step instead of the same one again.
  expect(task.status).toBe(2)

  // Changes the demo data directly, as if a colleague had finished the task while this page still
  // shows the old state.
  task.status = 3
  await waitAfterRefresh()
  await tap('完成任务')
  await tap('确定')
  await expectText('已完成')
  await expect.element(button('完成任务')).not.toBeInTheDocument()
  // The lookups that follow an action must not count as further scans.
  expect(counted()).toBe(1)
})

it('confirms a document once, even if the answer is lost and the refresh fails', async () => {
  signIn(demo, '25')
  const doc = findDocument(demo.market, 'inbound', 6481)!
  await relaunch(`${SCAN_PAGE}?code=${doc.no}`)
  const confirmButton = button('确认入库')
  await expect.element(confirmButton).toBeVisible()
  demo.once('app/warehouse/inbound/6481/confirm', lostAnswer)
  // Armed only after the page has loaded, so it hits the refresh after the first confirmation. The
  // button then stays, and the second round meets a document that is already confirmed.
  demo.once(RESOLVE, offline)
  for (const message of ['网络连接失败，请检查网络后重试', '操作已收到，请看当前状态']) {
    await tap(confirmButton)
    await tap('确定')
    await expectText(message)
    await waitAfterRefresh()
  }
  await expect.element(confirmButton).not.toBeInTheDocument()
  expect(doc.status).toBe(5)
})

it('puts goods away only if the scanned code is a place', async () => {
  const task = tasks(demo.market)[2]!
  await relaunch(`${SCAN_PAGE}?code=${task.taskNo}`)
  // actionText returns an action without a label unchanged, so the button is found by its raw
  // name.
  const putAwayButton = button('PUTAWAY_CONFIRM')
  // A task code instead of a place: the page asks for a place code and the task keeps its status
  // 1.
  camera.scan.mockResolvedValueOnce(task.taskNo)
  await tap(putAwayButton)
  await expectText('请扫库位码')
  expect(task.status).toBe(1)

  demo.once(RESOLVE, offline)
  for (const message of ['网络连接失败，请检查网络后重试', '上架完成']) {
    camera.scan.mockResolvedValueOnce('P02-1')
    await tap(putAwayButton)
    await expectText(message)
    // A failed place lookup must not enter the stored scans; the user simply scans again, as the
    // second round does.
    expect(waiting()).toEqual([])
  }
  expect(task.status).toBe(3)
})
