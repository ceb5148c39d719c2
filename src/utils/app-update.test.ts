import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { UpdateInfo } from '@/api/version'
import { getStored, setStored } from '@/platform/storage'

const mocks = vi.hoisted(() => ({
  get: vi.fn(),
  modal: vi.fn(),
  toast: vi.fn(),
  loading: vi.fn(),
  hideLoading: vi.fn(),
  download: vi.fn(),
  installPackage: vi.fn(),
  openUrl: vi.fn(),
  restart: vi.fn(),
  runtimeVersionCode: vi.fn(),
}))
vi.mock('@/core/request', () => mocks)
vi.mock('@/core/ui', () => mocks)
vi.mock('@/platform/transfers', () => mocks)
vi.mock('@/platform/runtime', () => mocks)

const PACKAGE = 'https://updates.example/205.wgt'
const INSTALLER = 'https://market.example/app'
const hot: UpdateInfo = {
  updateMode: 'wgt',
  versionCode: 205,
  versionName: '2.0.5',
  wgtUrl: PACKAGE,
  downloadUrl: INSTALLER,
}
const full: UpdateInfo = { ...hot, updateMode: 'full' }

/** A start of the app, which asks at once, finds this answer and gives the user's to each question. */
async function start(answer: UpdateInfo | null, ...confirms: boolean[]) {
  vi.resetModules()
  mocks.get.mockResolvedValue(answer)
  for (const confirm of confirms) mocks.modal.mockResolvedValueOnce({ confirm })
  const { checkUpdate } = await import('./app-update')
  void checkUpdate()
  await vi.advanceTimersByTimeAsync(0)
  return checkUpdate
}

beforeEach(() => {
  localStorage.clear()
  vi.resetAllMocks()
  vi.useFakeTimers()
  vi.stubEnv('VITE_UPDATE_HOSTS', 'updates.example')
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  mocks.modal.mockResolvedValue({ confirm: false })
  mocks.openUrl.mockResolvedValue(undefined)
  mocks.runtimeVersionCode.mockResolvedValue(200)
  mocks.download.mockResolvedValue({ statusCode: 200, tempFilePath: 'blob:1' })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

it.each([
  { native: 200, installed: 205, reported: 205 },
  { native: 300, installed: 205, reported: 300 }, // a new installer has overtaken the package
  { native: 0, installed: undefined, reported: 1 },
])(
  'reports version $reported for a shell $native with a package $installed',
  async ({ native, installed, reported }) => {
    mocks.runtimeVersionCode.mockResolvedValue(native)
    if (installed) setStored('appUpdate.installed', { code: installed })
    await start(null)
    expect(mocks.get).toHaveBeenCalledWith('app/version/latest', { versionCode: reported, platform: 'android' })
  },
)

describe('an offer', () => {
  it.each<{
    case: string
    answer: UpdateInfo
    confirms: boolean[]
    questions: number
    installed: boolean
    opened: boolean
  }>([
    { case: 'of nothing', answer: { updateMode: 'none' }, confirms: [], questions: 0, installed: false, opened: false },
    { case: 'of a package', answer: hot, confirms: [true], questions: 1, installed: true, opened: false },
    { case: 'of a package, put off', answer: hot, confirms: [false], questions: 1, installed: false, opened: false },
    { case: 'of an installer', answer: full, confirms: [true], questions: 1, installed: false, opened: true },
    {
      case: 'of a package from a foreign host',
      answer: { ...hot, wgtUrl: 'https://updates.example@evil.example/205.wgt' },
      confirms: [true, true],
      questions: 2,
      installed: false,
      opened: true,
    },
    {
      case: 'of a package without encryption',
      answer: { ...hot, wgtUrl: 'http://updates.example/205.wgt' },
      confirms: [true, true],
      questions: 2,
      installed: false,
      opened: true,
    },
    {
      case: 'of an installer that is no web page',
      answer: { ...full, downloadUrl: 'intent://pay' },
      confirms: [true],
      questions: 1,
      installed: false,
      opened: false,
    },
  ])('$case', async ({ answer, confirms, questions, installed, opened }) => {
    await start(answer, ...confirms)
    expect(mocks.modal).toHaveBeenCalledTimes(questions)
    expect(mocks.restart.mock.calls.length > 0).toBe(installed)
    expect(getStored('appUpdate.installed')).toEqual(installed ? { code: 205, name: '2.0.5' } : '')
    expect(mocks.openUrl.mock.calls).toEqual(opened ? [[INSTALLER]] : [])
  })

  it.each([
    ['download', () => mocks.download.mockResolvedValue({ statusCode: 404, tempFilePath: 'blob:1' })],
    ['installation', () => mocks.installPackage.mockRejectedValue({ errMsg: 'not supported' })],
  ])('goes on with the installer after a failed %s', async (_, fail) => {
    fail()
    await start(hot, true, true)
    expect(mocks.hideLoading).toHaveBeenCalledOnce()
    expect(mocks.openUrl).toHaveBeenCalledWith(INSTALLER)
  })

  it('waits for the answer to the one before', async () => {
    let answer!: (given: { confirm: boolean }) => void
    mocks.modal.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    const checkUpdate = await start({ ...full, versionCode: undefined })
    await checkUpdate()
    expect(mocks.modal).toHaveBeenCalledOnce()
    answer({ confirm: false })
    await vi.advanceTimersByTimeAsync(0)
    await checkUpdate()
    expect(mocks.modal).toHaveBeenCalledTimes(2)
  })

  it('of a package that the shell cannot install is one of the installer', async () => {
    vi.doMock('@/platform/runtime', () => ({ ...mocks, installPackage: undefined }))
    await start(hot, true)
    vi.doMock('@/platform/runtime', () => mocks)
    expect(mocks.modal).toHaveBeenCalledOnce()
    expect(mocks.download).not.toHaveBeenCalled()
    expect(mocks.openUrl).toHaveBeenCalledWith(INSTALLER)
  })

  it('is made once a run, and again after the next start', async () => {
    const checkUpdate = await start(full, false)
    await checkUpdate()
    expect(mocks.modal).toHaveBeenCalledTimes(1)
    await start(full, false)
    expect(mocks.modal).toHaveBeenCalledTimes(2)
  })

  it('that is forced cannot be tapped away, and comes again when its question was covered', async () => {
    await start({ ...full, force: true }, false, true)
    expect(mocks.modal).toHaveBeenLastCalledWith(expect.objectContaining({ showCancel: false, maskClosable: false }))
    expect(mocks.openUrl).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1000)
    expect(mocks.openUrl).toHaveBeenCalledWith(INSTALLER)
    await vi.advanceTimersByTimeAsync(5000)
    expect(mocks.modal).toHaveBeenCalledTimes(2)
  })
})

it('waits while the last check lies in the future, unless the version has changed since', async () => {
  setStored('appUpdate.lastCheck', Date.now() + 60_000)
  setStored('appUpdate.lastCheckedVersion', 200)
  await start(null)
  expect(mocks.get).not.toHaveBeenCalled()
  mocks.runtimeVersionCode.mockResolvedValue(201)
  await start(null)
  expect(mocks.get).toHaveBeenCalledOnce()
})

it('a failed check is forgotten, and the next one asks anew', async () => {
  const checkUpdate = await start(null)
  localStorage.clear()
  mocks.get.mockRejectedValueOnce({ errMsg: 'request:fail' })
  await checkUpdate()
  expect(getStored('appUpdate.lastCheck')).toBe('')
  await checkUpdate()
  expect(mocks.get).toHaveBeenCalledTimes(3)
})
