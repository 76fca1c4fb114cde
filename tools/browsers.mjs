// The browsers in which tests walk through the app, and how they come to the machine.
import { execSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, dirname, join, resolve } from 'node:path'
import process from 'node:process'
import { brotliDecompressSync } from 'node:zlib'

const onPath = (...names) => names.flatMap(name => process.env.PATH.split(delimiter).map(folder => join(folder, name))).find(existsSync)

const findChromium = () => process.env.CHROMIUM || onPath('chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable')
/** The engine of iPhones. */
export const findWebKit = () => onPath('WebKitWebDriver') && onPath('Xvfb')

/** For Playwright, which knows by itself where Chrome lies on macOS and Windows. */
export const launchOptions = findChromium() ? { executablePath: findChromium() } : { channel: 'chrome' }

/** Phones keep the engine of the year in which they, or their WeChat, were last updated. A package for Linux has this one. */
export const olderLaunchOptions = { executablePath: resolve('node_modules/.cache/chromium-107'), args: ['--disable-gpu'] }
export const hasOlder = () => existsSync(olderLaunchOptions.executablePath)

function installOlder() {
  if (process.platform !== 'linux' || process.arch !== 'x64')
    return
  console.log('Loading Chromium 107 ...')
  const folder = mkdtempSync(join(tmpdir(), 'chromium-'))
  try {
    const packed = execSync('tar xzOf "$(npm pack --silent @sparticuz/chromium@107.0.0)" package/bin/chromium.br', { cwd: folder, maxBuffer: Infinity, stdio: ['ignore', 'pipe', 'inherit'] })
    mkdirSync(dirname(olderLaunchOptions.executablePath), { recursive: true })
    writeFileSync(olderLaunchOptions.executablePath, brotliDecompressSync(packed), { mode: 0o755 })
  }
  catch ({ message }) {
    console.log(message)
  }
  finally {
    rmSync(folder, { recursive: true })
  }
}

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
  if (!hasOlder())
    installOlder()
  if (!hasOlder())
    console.log('The walks in Chromium 107 are left out: only Linux on x64 has it, from the registry.')
}
