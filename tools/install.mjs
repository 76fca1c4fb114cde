// Brings what a clean checkout lacks. Everything else may then use the project's packages.
import { execSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import process from 'node:process'

const run = command => execSync(command, { stdio: 'inherit' })

export function installPackages() {
  const lock = readFileSync('package-lock.json', 'utf8')
  const mark = 'node_modules/.installed-lock'
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock)
    return
  console.log('Installing packages ...')
  process.env.PLAYWRIGHT_SKIP_BROWSER_DOWNLOAD = '1'
  run('npm ci --no-audit --no-fund --loglevel=error')
  writeFileSync(mark, lock)
}

/** The browser for the journeys: one that is on the machine, or the system's package of it. */
export function findChromium() {
  const find = () => {
    for (const name of [process.env.CHROMIUM, 'chromium', 'chromium-browser', 'google-chrome'].filter(Boolean)) {
      try {
        return execSync(`command -v "${name}"`, { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim()
      }
      catch {}
    }
  }
  const found = find()
  if (found)
    return found
  console.log('Installing Chromium ...')
  try {
    run('apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq chromium fonts-noto-cjk >/dev/null')
  }
  catch {
    throw new Error('The journeys need Chromium. Install it and put it on the PATH, or name it in CHROMIUM.')
  }
  return find()
}
