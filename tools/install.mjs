// Installs the npm packages if package-lock.json has changed. Runs before all other tools, so it can only import
// Node's own modules.
import { execSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import process from 'node:process'

export function installPackages() {
  const lock = readFileSync('package-lock.json', 'utf8')
  const lockCopy = 'node_modules/.installed-lock'
  if (existsSync(lockCopy) && readFileSync(lockCopy, 'utf8') === lock)
    return
  console.log('Installing packages ...')
  process.env.PLAYWRIGHT_SKIP_BROWSER_DOWNLOAD = '1'
  execSync('npm ci --include=dev --no-audit --no-fund --loglevel=error', { stdio: 'inherit' })
  writeFileSync(lockCopy, lock)
}
