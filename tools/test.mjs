import { spawnSync } from 'node:child_process'
import { readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { requireChromium } from './chromium.mjs'
import { build, install } from './setup.mjs'

install()
process.env.CHROMIUM_PATH = requireChromium()
build()

const bin = join(import.meta.dirname, '../node_modules/.bin')
const checks = [
  ...['src/common', 'src/core', 'src/app', '.'].map((side) => ['types', 'tsc', '-p', side]),
  ['lint and format', 'biome', 'check', '--error-on-warnings'],
]
let failed = 0
for (const [what, command = '', ...args] of checks) {
  const { status } = spawnSync(join(bin, command), args, { stdio: 'inherit' })
  if (status === 0) continue
  failed++
  console.error(`failed: ${what} (${command} ${args.join(' ')})`)
}

const report = join(tmpdir(), `diary-tests-${process.pid}.json`)
const reporters = ['--reporter=dot', '--reporter=json', `--outputFile.json=${report}`]
const { status } = spawnSync(join(bin, 'vitest'), ['run', ...reporters, ...process.argv.slice(2)], {
  stdio: 'inherit',
})
const results = JSON.parse(readFileSync(report, 'utf8'))
rmSync(report)

// A file that does not even load has no failed test, and still it failed.
const broken = results.testResults.filter(
  (/** @type {any} */ file) => file.status === 'failed' && !file.assertionResults.length,
)
for (const file of results.testResults) {
  for (const test of file.assertionResults) {
    if (test.status === 'failed') console.error(`failed: ${test.fullName}`)
  }
}
for (const file of broken) console.error(`failed: ${file.name}: ${file.message}`)
failed += results.numFailedTests + broken.length
if (status !== 0 && failed === 0) failed = 1
console.log(`${results.numPassedTests} passed, ${failed} failed`)
process.exit(failed === 0 ? 0 : 1)
