// Brings what a clean checkout lacks. Everything else may then use the project's packages.
import { execSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import process from 'node:process'

export function installPackages() {
  const lock = readFileSync('package-lock.json', 'utf8')
  const mark = 'node_modules/.installed-lock'
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock)
    return
  console.log('Installing packages ...')
  process.env.PLAYWRIGHT_SKIP_BROWSER_DOWNLOAD = '1'
  execSync('npm ci --include=dev --no-audit --no-fund --loglevel=error', { stdio: 'inherit' })
  writeFileSync(mark, lock)
}
