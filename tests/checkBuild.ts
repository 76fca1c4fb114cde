import { existsSync, readdirSync, statSync } from 'node:fs'
import { extname } from 'node:path'
import process from 'node:process'

const checkedBuilds = new Set<string>()

/** Stops the test if there is no build. Warns if the source has changed since, because the tests only use the build. */
export function checkBuild(build: string) {
  const command = `node tools/uni.mjs build -p ${build.split('/').pop()} --mode test`
  if (!existsSync(build))
    throw new Error(`No build in ${build}. Run: ${command}`)
  if (checkedBuilds.has(build))
    return
  checkedBuilds.add(build)
  const buildTime = statSync(build).mtimeMs
  const sourceFiles = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => extname(file) && !file.endsWith('.test.ts'))
  const changedFile = sourceFiles.find(file => statSync(`src/${file}`).mtimeMs > buildTime)
  if (changedFile)
    // Vitest hides the `console` output of passed tests.
    process.stderr.write(`src/${changedFile} has changed since the build. To test the change, run: ${command}\n`)
}
