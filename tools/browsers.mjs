// The browsers in which tests walk through the app, and how they come to the machine.
import { execSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import process from 'node:process'

const onPath = (...names) => names.flatMap(name => process.env.PATH.split(delimiter).map(folder => join(folder, name))).find(existsSync)

const findChromium = () => process.env.CHROMIUM || onPath('chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable')
/** The engine of iPhones. */
export const findWebKit = () => onPath('WebKitWebDriver') && onPath('Xvfb')

/** For Playwright, which knows by itself where Chrome lies on macOS and Windows. */
export const launchOptions = findChromium() ? { executablePath: findChromium() } : { channel: 'chrome' }

/** Only the administrator may. */
function install(packages) {
  if (process.getuid?.() !== 0 || !onPath('apt-get'))
    return
  console.log(`Installing ${packages} ...`)
  try {
    execSync(`apt-get update -qq && apt-get install -y -qq ${packages}`, { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
  }
  catch {
    // The system has said why, and the caller says what is missing.
  }
}

export function installBrowsers() {
  if (!findChromium())
    install('chromium fonts-noto-cjk')
  if (!findChromium() && process.platform === 'linux')
    throw new Error('The journeys need Chromium. Install it and put it on the PATH, or name it in CHROMIUM.')
  if (!findWebKit())
    install('webkit2gtk-driver xvfb')
  if (!findWebKit())
    console.log('The walks on WebKit, the engine of iPhones, are left out: they need WebKitWebDriver and Xvfb on the PATH.')
}
