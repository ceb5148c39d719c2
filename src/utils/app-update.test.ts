/*
 * Runs the update check with feedback, network, package and browser modules faked, and asserts
 * which dialogs appear and whether a package is installed or the installer page opened. `start`
 * imports a new copy of the module, so what it remembers in variables is gone as after an app
 * restart, while `localStorage` survives until the next test. The clock is fake: waiting steps go
 * on when a test advances it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { UpdateInfo } from '@/api/version'
import { getStored, setStored } from '@/platform/storage'

/**
 * One object stands in for all the mocked modules, and each import picks its functions from it by
 * name. It is hoisted because the `vi.mock` calls are moved above the imports and need it there.
 */
const mocks = vi.hoisted(() => ({
  get: vi.fn(),
  modal: vi.fn(),
  toast: vi.fn(),
  loading: vi.fn(),
  hideLoading: vi.fn(),
  request: vi.fn(),
  openUrl: vi.fn(),
  runningVersion: vi.fn(),
  hasFailed: vi.fn(),
  downloadPackage: vi.fn(),
  installPackage: vi.fn(),
  restart: vi.fn(),
}))
vi.mock('@/core/request/request', () => mocks)
vi.mock('@/core/ui/feedback', () => mocks)
vi.mock('@/platform/http', () => mocks)
vi.mock('@/platform/open-url', () => mocks)
vi.mock('@/platform/app-package', () => mocks)

/**
 * The encoded form of `wgtUrl` below: 新 becomes %E6%96%B0. The tests expect downloads under this
 * address.
 */
const PACKAGE = 'https://updates.example/%E6%96%B0/205.wgt'
const INSTALLER = 'https://market.example/app'
const hot: UpdateInfo = {
  updateMode: 'wgt',
  versionCode: 205,
  versionName: '2.0.5',
  wgtUrl: 'https://updates.example/新/205.wgt',
  downloadUrl: INSTALLER,
}
/**
 * Still carries `wgtUrl`, so the mode alone has to lead to the installer.
 */
const full: UpdateInfo = { ...hot, updateMode: 'full' }

/**
 * Starts the app, which checks for updates at once. `answer` comes from the back end, `confirms` are the user's
 * answers.
 */
async function start(answer: UpdateInfo | null, ...confirms: boolean[]) {
  // Gives the next import a fresh `running` flag and an empty `promptedThisRun`.
  vi.resetModules()
  mocks.get.mockResolvedValue(answer)
  // The answers are used up in order. Dialogs after that get the default from `beforeEach`, which
  // declines.
  for (const confirm of confirms) mocks.modal.mockResolvedValueOnce({ confirm })
  const { checkUpdate } = await import('./app-update')
  // Not awaited, because a check may hang on an open dialog or on the pause before a forced
  // question is repeated. Advancing by 0 ms runs the promise steps that are ready.
  void checkUpdate()
  await vi.advanceTimersByTimeAsync(0)
  return checkUpdate
}

beforeEach(() => {
  localStorage.clear()
  // Also drops answers queued with `mockResolvedValueOnce` that a test left over, so the defaults
  // have to be set after it.
  vi.resetAllMocks()
  vi.useFakeTimers()
  vi.stubEnv('VITE_UPDATE_HOSTS', 'updates.example')
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  mocks.modal.mockResolvedValue({ confirm: false })
  mocks.openUrl.mockResolvedValue(undefined)
  mocks.runningVersion.mockResolvedValue(200)
  mocks.hasFailed.mockResolvedValue(false)
  // A signature file with line breaks. The check strips them, so the package is expected with
  // "c2lnbmVk".
  mocks.request.mockResolvedValue({ statusCode: 200, data: 'c2ln\nbmVk\n' })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

it.each([
  ['the version that runs', async () => 205, 205],
  ['version 1 if the running one is unknown', () => Promise.reject(new Error()), 1],
])('reports %s', async (_, runningVersion, reported) => {
  // Replaces the default of 200. The rejected promise stands for an unreadable version, which
  // becomes 0 and is then reported as 1.
  mocks.runningVersion.mockImplementation(runningVersion)
  await start(null)
  expect(mocks.get).toHaveBeenCalledWith('app/version/latest', { versionCode: reported, platform: 'android' })
})

describe('an offer', () => {
  it.each<{ case: string; answer: UpdateInfo; confirm?: boolean; installed?: boolean; opened?: boolean }>([
    { case: 'is not made without a new version', answer: { updateMode: 'none' } },
    { case: 'of a package installs it', answer: hot, confirm: true, installed: true },
    { case: 'of a package changes nothing if the user puts it off', answer: hot, confirm: false },
    { case: 'is not made for a package that runs already', answer: { ...hot, versionCode: 200 } },
    { case: 'of an installer opens its page', answer: full, confirm: true, opened: true },
    {
      case: 'of an installer opens no other address than a web page',
      answer: { ...full, downloadUrl: 'intent://pay' },
      confirm: true,
    },
  ])('$case', async ({ answer, confirm, installed = false, opened = false }) => {
    await start(answer, ...(confirm === undefined ? [] : [confirm]))
    expect(mocks.modal).toHaveBeenCalledTimes(confirm === undefined ? 0 : 1)
    expect(mocks.openUrl.mock.calls).toEqual(opened ? [[INSTALLER]] : [])
    expect(mocks.restart.mock.calls.length > 0).toBe(installed)
    const taken = { version: 205, url: PACKAGE, signature: 'c2lnbmVk' }
    // The function is the progress callback. Without an installation, not even a download may have
    // started.
    expect(mocks.downloadPackage.mock.calls).toEqual(installed ? [[taken, expect.any(Function)]] : [])
  })

  // These packages are ruled out before the user is asked, so there is one dialog, and it is the
  // installer's. In the first address, "updates.example" before the @ is a user name; the host is
  // "evil.example".
  it.each<{ what: string; answer?: UpdateInfo; prepare?: () => void }>([
    { what: 'comes from a foreign host', answer: { ...hot, wgtUrl: 'https://updates.example@evil.example/205.wgt' } },
    { what: 'comes without encryption', answer: { ...hot, wgtUrl: 'http://updates.example/205.wgt' } },
    { what: 'has no version', answer: { ...hot, versionCode: undefined } },
    { what: 'has failed before', prepare: () => mocks.hasFailed.mockResolvedValue(true) },
    {
      what: 'has no signature',
      // "NoSuchKey" consists of letters that a signature may have too, so the status 404 is what
      // rules it out.
      prepare: () => mocks.request.mockResolvedValue({ statusCode: 404, data: 'NoSuchKey' }),
    },
    {
      what: 'has a web page for its signature',
      // Here the status is 200, and the characters "<" and "!" give the page away.
      prepare: () => mocks.request.mockResolvedValue({ statusCode: 200, data: '<!doctype html>' }),
    },
  ])('falls back to the installer if a package $what', async ({ answer = hot, prepare }) => {
    // Runs after `beforeEach`, so it overrides the defaults for this row.
    prepare?.()
    await start(answer, true)
    expect(mocks.modal).toHaveBeenCalledOnce()
    expect(mocks.downloadPackage).not.toHaveBeenCalled()
    expect(mocks.openUrl).toHaveBeenCalledWith(INSTALLER)
  })

  it('finds the signature of a package whose URL has a query', async () => {
    // No answer is given, since the signature is fetched before the dialog opens. ".sig" belongs
    // before the "?", or it would become part of the query.
    await start({ ...hot, wgtUrl: `${PACKAGE}?v=205` })
    expect(mocks.request).toHaveBeenCalledWith({ url: `${PACKAGE}.sig?v=205`, method: 'GET' })
  })

  it('goes on with the installer when the phone refuses the package', async () => {
    mocks.downloadPackage.mockRejectedValue(new Error('Signature verification failed.'))
    // The first answer accepts the package, the second the installer that is offered after the
    // failed download.
    await start(hot, true, true)
    expect(mocks.hideLoading).toHaveBeenCalledOnce()
    expect(mocks.restart).not.toHaveBeenCalled()
    expect(mocks.openUrl).toHaveBeenCalledWith(INSTALLER)
  })

  it('waits until the previous one is answered', async () => {
    let answer!: (given: { confirm: boolean }) => void
    // Keeps the first dialog open until `answer` is called.
    mocks.modal.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    // Without a version number, the offer isn't remembered as made. With one, the last check below
    // would show no second dialog.
    const checkUpdate = await start({ ...full, versionCode: undefined })
    // Returns at once, because the first check is still waiting for its dialog.
    await checkUpdate()
    expect(mocks.modal).toHaveBeenCalledOnce()
    answer({ confirm: false })
    // Lets the first check finish and reset `running`, or the next call would be skipped as well.
    await vi.advanceTimersByTimeAsync(0)
    await checkUpdate()
    expect(mocks.modal).toHaveBeenCalledTimes(2)
  })

  it('is shown only once until the app is started again', async () => {
    const checkUpdate = await start(full, false)
    await checkUpdate()
    expect(mocks.modal).toHaveBeenCalledTimes(1)
    // The stored time of the first offer equals the present one, as the clock hasn't moved. Only a
    // time in the future would suppress the offer, so it is made again.
    await start(full, false)
    expect(mocks.modal).toHaveBeenCalledTimes(2)
  })

  it("can't be dismissed if the update is forced, and is repeated if another dialog has replaced it", async () => {
    // The first answer is neither a confirmation nor a refusal that counts: it is what a replaced
    // dialog gives. The second confirms the repeated question.
    await start({ ...full, force: true }, false, true)
    expect(mocks.modal).toHaveBeenLastCalledWith(expect.objectContaining({ showCancel: false, maskClosable: false }))
    expect(mocks.openUrl).not.toHaveBeenCalled()
    // The question is repeated after 1000 ms, and its confirmation opens the installer.
    await vi.advanceTimersByTimeAsync(1000)
    expect(mocks.openUrl).toHaveBeenCalledWith(INSTALLER)
    // Once confirmed, the question doesn't come back.
    await vi.advanceTimersByTimeAsync(5000)
    expect(mocks.modal).toHaveBeenCalledTimes(2)
  })
})

it('skips the check if the last one lies in the future, unless the version has changed', async () => {
  // The stored version matches the running 200, so the time decides, and it is a minute ahead.
  setStored('appUpdate.lastCheck', Date.now() + 60_000)
  setStored('appUpdate.lastCheckedVersion', 200)
  await start(null)
  expect(mocks.get).not.toHaveBeenCalled()
  mocks.runningVersion.mockResolvedValue(201)
  await start(null)
  // The count covers both starts, so the one request belongs to version 201, for which the time
  // isn't looked at.
  expect(mocks.get).toHaveBeenCalledOnce()
})

it('checks again after a failure', async () => {
  const checkUpdate = await start(null)
  // Removes the time stored by the first, successful check. What is stored afterwards can only
  // come from the failed one.
  localStorage.clear()
  mocks.get.mockRejectedValueOnce({ errMsg: 'request:fail' })
  await checkUpdate()
  // The time is written after the answer has come, so a failed request leaves none.
  expect(getStored('appUpdate.lastCheck')).toBe('')
  await checkUpdate()
  expect(mocks.get).toHaveBeenCalledTimes(3)
})
