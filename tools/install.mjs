// Installs the npm packages if package-lock.json has changed. Runs before all other tools, so it can only import
// Node's own modules.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import process from 'node:process'

export function installPackages() {
  const lock = readFileSync('package-lock.json', 'utf8')
  const lockCopy = 'node_modules/.installed-lock'
  if (existsSync(lockCopy) && readFileSync(lockCopy, 'utf8') === lock)
    return
  console.log('Installing packages ...')
  process.env.PLAYWRIGHT_SKIP_BROWSER_DOWNLOAD = '1'
  // After Ctrl+C, npm still removes files for up to half a minute. Wait until it has ended, otherwise the next
  // installation fails.
  const ignoreSignal = () => {}
  process.on('SIGINT', ignoreSignal)
  // `engine-strict` would reject @zxing/library, which demands Node.js 24 but also works with older versions.
  const { status } = spawnSync('npm ci --include=dev --engine-strict=false --no-audit --no-fund --loglevel=error', { shell: true, stdio: 'inherit' })
  process.off('SIGINT', ignoreSignal)
  // npm has printed the reason.
  if (status !== 0)
    process.exit(1)
  writeFileSync(lockCopy, lock)
}
