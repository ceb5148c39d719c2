import { readFile } from 'node:fs/promises'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Browser, Page } from 'playwright-core'
import { emptyPage } from '../scripts/phone'
import { openDemoPhone } from './demo-phone'

/** The origin of the app's pages in the Android app. */
const APP = 'https://localhost'
/**
 * GET requests to other hosts go to this path. The shell, the native part of the app, passes them on to the URL in the
 * parameter `u`.
 */
const FETCHED_BY_SHELL = '/_capacitor_http_interceptor_'
const BRIDGE = 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js'

/** Settings for phones, as a deployment would have them. They replace those of the test build. */
const SETTINGS = {
  VITE_API_URL: 'https://api.example.com',
  VITE_UPDATE_HOSTS: 'updates.example.com',
  VITE_WECHAT_LINK: 'https://app.example.com/wechat/',
}

/** The methods of each plugin. A missing one fails as it does on a phone. */
type Plugins = Record<string, Record<string, (options: never) => unknown>>

interface NativeRequest {
  url: string
  method: string
  headers: Record<string, string>
  data?: string | FormPart[]
}

interface FormPart {
  key: string
  /** The text of a field, or the content of a file in base64. */
  value: string
  fileName?: string
  contentType?: string
}

/**
 * Opens a phone on which the built app is installed. It uses Capacitor's bridge for Android, with `plugins` in place of
 * the native ones. `answer` responds to all requests, except those for the app's own files.
 */
export async function openAndroidPhone(
  browser: Browser,
  origin: string,
  answer: (request: Request) => Promise<Response>,
  plugins: Plugins,
) {
  const phone = await openDemoPhone(browser, answer)
  const { page } = phone
  const bridge = await readFile(BRIDGE, 'utf8')
  /** The callback ids of the app's listeners, by the name of the event. */
  const listeners = new Map<string, string>()

  const shell: Plugins = {
    CapacitorHttp: {
      async request({ url, method, data, ...request }: NativeRequest) {
        const headers = new Headers(request.headers)
        const isForm = typeof data === 'object'
        if (isForm) headers.delete('Content-Type') // `Request` sets a new one, with the boundary of this form
        const response = await answer(new Request(url, { method, headers, body: isForm ? formOf(data) : data }))
        const head = { url, status: response.status, headers: Object.fromEntries(response.headers) }
        return { ...head, data: await response.json() }
      },
    },
    SplashScreen: { hide: () => {} },
    SystemBars: { setStyle: () => {} },
    ...plugins,
  }

  await page.exposeFunction('answerOfShell', async (call: string) => {
    const { callbackId, pluginId, methodName, options } = JSON.parse(call)
    if (methodName === 'addListener') listeners.set(options.eventName, callbackId)
    const run = shell[pluginId]?.[methodName]
    if (!run) return undefined
    try {
      return JSON.stringify({ callbackId, success: true, data: (await run(options as never)) ?? {} })
    } catch (error) {
      return JSON.stringify({ callbackId, success: false, error: { message: (error as Error).message } })
    }
  })

  await page.route(/^https:/, async (route) => {
    const request = route.request()
    const requested = new URL(request.url())
    const url = requested.pathname === FETCHED_BY_SHELL ? new URL(requested.searchParams.get('u')!) : requested
    const isFile = url.origin === APP && !url.searchParams.has('as') // the sample market answers "/?as=01"
    const response = isFile
      ? await fetch(origin + url.pathname)
      : await answer(new Request(url, { headers: request.headers() }))
    const headers = Object.fromEntries(response.headers)
    const body = Buffer.from(await response.arrayBuffer())
    const isCode = isFile && /html|javascript/.test(headers['content-type']!)
    await route.fulfill({ status: response.status, headers, body: isCode ? install(body.toString()) : body })
  })

  /**
   * Changes the settings in the code, and adds the bridge to the start page. The bridge comes first in the head, before
   * the content policy could block it.
   */
  function install(code: string): string {
    const headers = Object.entries(shell).map(([name, methods]) => {
      const promises = Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' }))
      return { name, methods: [...promises, { name: 'addListener' }, { name: 'removeListener' }] }
    })
    const scripts = [`(${startShell})('${APP}')`, bridge, `Capacitor.PluginHeaders = ${JSON.stringify(headers)}`]
    for (const [name, value] of Object.entries(SETTINGS)) {
      code = code.replace(new RegExp(`"${name}": ".*"`), `"${name}": "${value}"`)
    }
    return code.replace('<head>', () => `<head><script>${scripts.join('\n')}</script>`)
  }

  /** Emits an event from a plugin. Like the real shell, it waits until the app listens. */
  async function emit(eventName: string, data: object = {}) {
    while (!listeners.has(eventName)) await sleep(20)
    const message = JSON.stringify({ callbackId: listeners.get(eventName), success: true, save: true, data })
    await page.evaluate((data) => androidBridge.onmessage({ data }), message)
  }

  /** Starts the app. */
  async function open(address: string) {
    await emptyPage(page) // else the previous start could still add listeners
    listeners.clear()
    await page.goto(APP + address)
  }

  return { ...phone, emit, open }
}

function formOf(parts: FormPart[]): FormData {
  const form = new FormData()
  for (const { key, value, fileName, contentType } of parts) {
    if (fileName === undefined) form.append(key, value)
    else form.append(key, new Blob([Buffer.from(value, 'base64')], { type: contentType }), fileName)
  }
  return form
}

/** Lets the user switch to another app, or come back. */
export async function showApp(page: Page, isShown: boolean) {
  await page.evaluate((hidden) => {
    Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
    document.dispatchEvent(new Event('visibilitychange'))
  }, !isShown)
}

declare function answerOfShell(call: string): Promise<string | undefined>
declare const androidBridge: { onmessage(event: { data: string }): void }

/** Runs in the page: defines the objects that the real shell puts there. */
function startShell(serverUrl: string) {
  Object.assign(window, {
    WEBVIEW_SERVER_URL: serverUrl,
    Capacitor: { Plugins: {} },
    CapacitorHttpAndroidInterface: { isEnabled: () => true },
    androidBridge: {
      async postMessage(call: string) {
        const data = await answerOfShell(call)
        if (data) androidBridge.onmessage({ data })
      },
    },
  })
}
