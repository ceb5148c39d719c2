import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { type AddressInfo, createServer } from 'node:net'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Tour } from '../demo-backend/app'
import { HEIGHT, listGaps, LONGEST_PICTURE, PATIENCE_MS, type Phone, QUIET_MS } from './phone'

const SCREEN = '/usr/bin/Xvfb'
const DRIVER = '/usr/bin/WebKitWebDriver'
// A window of this browser cannot be as narrow as a phone, so the app runs in an iframe.
const WINDOW_WIDTH = 600

/** What the outer window records about the app in its iframe. */
interface Watch {
  errors: string[]
  pending: number
}

/**
 * Opens a phone with WebKit, the browser engine of iPhones, in its Linux version and on a virtual screen. The app
 * restarts for each visit.
 */
export async function openIPhone(origin: string, unreachable?: string): Promise<Phone> {
  if (![SCREEN, DRIVER].every(existsSync)) {
    throw new Error('The engine of iPhones runs on Linux only: apt-get install webkit2gtk-driver xvfb')
  }
  const screen = spawn(SCREEN, ['-displayfd', '1', '-screen', '0', `1200x${2 * LONGEST_PICTURE + 200}x24`], {
    stdio: ['ignore', 'pipe', 'ignore'],
  })
  const [display] = await once(screen.stdout, 'data')
  const port = await freePort()
  const driver = spawn(DRIVER, [`--port=${port}`], {
    env: { ...process.env, DISPLAY: `:${String(display).trim()}`, GDK_BACKEND: 'x11', GDK_SCALE: '2' },
    stdio: 'ignore',
  })
  const { send, run, close } = await openWindow(`http://127.0.0.1:${port}`)
  // The outer window can't show a page of the app, because the app's Content-Security-Policy forbids the iframe. This
  // path of the back end has the same origin, but no such policy.
  await send('POST', '/url', { url: `${origin}/app/` })
  const bar = await run('window', () => outerHeight - innerHeight)

  async function visit({ url, as = 'guest' }: Tour, width = 375): Promise<string[]> {
    try {
      await resize(width, HEIGHT)
      await run('window', openFrame, `${origin}/?as=${as}#${url}`, unreachable && new URL(unreachable, origin).href)
      await untilQuiet()
      return [...(await run('window', takeErrors)), ...(await run('frame', listGaps))]
    } catch (error) {
      return [`The page did not open: ${error}`]
    }
  }

  async function resize(width: number, height: number): Promise<void> {
    await send('POST', '/window/rect', { width: WINDOW_WIDTH, height: height + bar })
    await run('window', (size) => void (document.body.style.cssText = size), `margin: 0; width: ${width}px`)
  }

  async function untilQuiet(): Promise<void> {
    const deadline = Date.now() + PATIENCE_MS
    let last: number | undefined
    let state: number | undefined
    do {
      last = state
      await sleep(QUIET_MS)
      state = await run('frame', lengthAtRest).catch(() => undefined) // fails while the sign-in redirects to the app
    } while ((!state || state !== last) && Date.now() < deadline)
  }

  async function takePicture(file: string): Promise<void> {
    const { width, height } = await run('frame', () => ({
      width: innerWidth,
      height: document.querySelector('.frame.shown > .scroller')?.scrollHeight ?? 0,
    }))
    if (height > HEIGHT + 1) {
      await resize(width, Math.min(height, LONGEST_PICTURE))
      await untilQuiet()
    }
    await send('POST', '/frame', { id: null })
    const frame = await send('POST', '/element', { using: 'css selector', value: 'iframe' })
    await writeFile(file, await send('GET', `/element/${Object.values(frame)[0]}/screenshot`), 'base64')
  }

  return {
    visit,
    takePicture,
    async close() {
      await close()
      for (const process of [driver, screen]) await end(process)
    },
  }
}

/** Opens a browser window through WebDriver. */
async function openWindow(driver: string) {
  let session = ''

  async function send(method: string, path: string, body?: object) {
    const response = await fetch(`${driver}${session}${path}`, { method, body: body && JSON.stringify(body) })
    const { value } = await response.json()
    if (!response.ok) throw new Error(`${method} ${path}: ${value.message || value.error}`)
    return value
  }

  async function run<Result, Input extends unknown[]>(
    target: 'window' | 'frame',
    work: (...input: Input) => Result | Promise<Result>,
    ...args: Input
  ): Promise<Result> {
    await send('POST', '/frame', { id: null })
    if (target === 'frame') await send('POST', '/frame', { id: 0 })
    return send('POST', '/execute/sync', { script: `return (${work})(...arguments)`, args })
  }

  const deadline = Date.now() + PATIENCE_MS
  while (!(await send('GET', '/status').catch(() => null))) {
    if (Date.now() > deadline) throw new Error(`${DRIVER} does not answer.`)
    await sleep(50)
  }
  const { sessionId } = await send('POST', '/session', { capabilities: {} })
  session = `/session/${sessionId}`
  return { send, run, close: () => send('DELETE', '') }
}

/** Runs in the outer window: opens the app in a new iframe, and records its errors and open requests. */
function openFrame(address: string, unreachable?: string): void {
  const frame = document.createElement('iframe')
  frame.style.cssText = 'display: block; width: 100%; height: 100vh; border: 0'
  frame.src = address
  document.body.replaceChildren(frame)

  const watched = new WeakSet<Document>()
  const timer = setInterval(() => {
    if (!frame.isConnected) return clearInterval(timer)
    const app = frame.contentWindow as Window & typeof globalThis
    if (watched.has(app.document)) return
    watched.add(app.document)
    const watch: Watch = { errors: [], pending: 0 } // drops the records of the previous document
    Object.assign(window, { watch })
    app.addEventListener('error', ({ error, message }) => watch.errors.push(error?.stack ?? message))
    app.addEventListener('unhandledrejection', ({ reason }) => reason?.stack && watch.errors.push(reason.stack))
    app.console.error = (...texts) => watch.errors.push(texts.join(' '))
    const { fetch } = app
    app.fetch = async (...request) => {
      watch.pending += 1
      try {
        const { href } = new URL(String(request[0]), address)
        if (unreachable && href.startsWith(unreachable)) throw new TypeError('Load failed')
        return await fetch(...request)
      } finally {
        watch.pending -= 1
      }
    }
  }, 1)
}

function takeErrors(): string[] {
  return (window as unknown as { watch: Watch }).watch.errors.splice(0)
}

/**
 * Runs in the iframe. Returns the length of the HTML, or undefined while something is loading or moving. Long lists
 * render more rows with each animation frame, so this waits for three frames first.
 */
async function lengthAtRest(): Promise<number | undefined> {
  for (let drawn = 0; drawn < 3; drawn++) await new Promise(requestAnimationFrame)
  const { watch } = window.parent as unknown as { watch: Watch }
  const page = document.querySelector('.frame.shown > .scroller')
  const isLoading = !page || page.querySelector('.spinner') || document.querySelector('#boot-splash')
  const isMoving = document
    .getAnimations()
    .some((animation) => animation.effect?.getComputedTiming().endTime !== Infinity)
  const lacksPicture = [...document.images].some(
    (image) => !image.complete && image.getBoundingClientRect().top < innerHeight,
  )
  return isLoading || isMoving || lacksPicture || watch.pending ? undefined : document.body.innerHTML.length
}

async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return port
}

async function end(process: ChildProcess): Promise<void> {
  process.kill()
  await once(process, 'exit')
}
