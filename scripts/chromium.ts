import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

const { env, platform } = process

const COMMANDS = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'microsoft-edge']

const DEFAULT_PATHS: Partial<Record<NodeJS.Platform, string[]>> = {
  darwin: ['Google Chrome', 'Chromium', 'Microsoft Edge'].map(
    (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
  ),
  win32: [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA].flatMap((folder = 'C:\\') => [
    join(folder, 'Google/Chrome/Application/chrome.exe'),
    join(folder, 'Microsoft/Edge/Application/msedge.exe'),
  ]),
}

/**
 * The path of the browser for tests and screenshots: the one in CHROMIUM_PATH, Playwright's own, or another one that is
 * installed. If there is none, this installs Playwright's, or the system's package if that can't be downloaded.
 */
export function requireChromium(): string {
  return findChromium() ?? install('npx playwright install chromium') ?? installPackages('chromium') ?? giveUp()
}

/**
 * Installs a font with Chinese characters on Linux if there is none. Without it, texts are narrower than on phones, and
 * taps in tests hit the wrong buttons.
 */
export function requireChineseFont(): void {
  const isThere = () => platform !== 'linux' || spawnSync('fc-list', [':lang=zh']).stdout?.length
  if (env.FONT_CHECKED || isThere()) return
  env.FONT_CHECKED = 'yes' // Vitest loads its config again for each project
  installPackages('fontconfig fonts-noto-cjk')
  if (!isThere()) console.warn('Tests of pages will fail: they need a font with Chinese characters. Install one.')
}

function findChromium(): string | undefined {
  if (env.CHROMIUM_PATH) return env.CHROMIUM_PATH
  const onPath = (env.PATH ?? '').split(delimiter).flatMap((folder) => COMMANDS.map((command) => join(folder, command)))
  const paths = [chromium.executablePath(), ...onPath, ...(DEFAULT_PATHS[platform] ?? [])]
  return paths.find((path) => existsSync(path))
}

function install(command: string): string | undefined {
  console.log(`Something is missing for the tests. Trying: ${command}`)
  spawnSync(command, { shell: true, stdio: 'inherit' })
  return findChromium()
}

function installPackages(names: string): string | undefined {
  if (!existsSync('/usr/bin/apt-get')) return undefined
  const asRoot = process.getuid?.() === 0 ? '' : 'sudo '
  return install(`${asRoot}apt-get update && ${asRoot}apt-get install --yes ${names}`)
}

function giveUp(): never {
  throw new Error(
    'Tests and pictures need Chromium, Chrome or Edge. Install one, or name its program in CHROMIUM_PATH.',
  )
}
