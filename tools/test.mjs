/*
 * Type-checks, lints, builds and tests the diary, then gathers what went wrong in `failures`. The
 * checks start first, as child processes, and go on while the synchronous build blocks this
 * process. Their results are awaited before vitest runs, which gets any further command-line
 * arguments. One entry in `failures` is enough for exit code 1.
 */
import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { requireChromium } from './chromium.mjs'
import { build, install } from './setup.mjs'

install()
// The vitest process inherits this variable, so it must be set before vitest starts.
process.env.CHROMIUM_PATH = requireChromium()

const bin = join(import.meta.dirname, '../node_modules/.bin')
const checks = [
  ...['src/common', 'src/core', 'src/app', '.'].map((side) => ['tsc', '-p', side]),
  ['biome', 'check', '--error-on-warnings'],
].map(async ([command = '', ...args]) => {
  const [code] = await once(spawn(join(bin, command), args, { stdio: 'inherit' }), 'exit')
  return code === 0 ? [] : [`${command} ${args.join(' ')}`]
})
const isBuilt = build()
const failures = [...(isBuilt ? [] : ['the build']), ...(await Promise.all(checks)).flat()]

/**
 * The process id keeps the reports of simultaneous runs apart.
 */
const report = join(tmpdir(), `diary-tests-${process.pid}.json`)
const reporters = ['--reporter=dot', '--reporter=json', `--outputFile.json=${report}`]
const { status } = spawnSync(join(bin, 'vitest'), ['run', ...reporters, ...process.argv.slice(2)], {
  stdio: 'inherit',
})
/** @type {Partial<import('vitest/node').JsonTestResults>} */
const { testResults = [], numPassedTests = 0 } = existsSync(report)
  ? JSON.parse(readFileSync(report, 'utf8'))
  : {}
rmSync(report, { force: true })

/** @typedef {import('vitest/node').JsonTestResults['testResults'][number]['assertionResults'][number]} Result */
const describeFailure = (/** @type {Result} */ { fullName, failureMessages }) => {
  const message = failureMessages?.[0] ?? ''
  // Finds the first test file and line in the message, in the form `name.test.ts:12`.
  const place = /[\w-]+\.test\.tsx?:\d+/.exec(message)?.[0] ?? ''
  return `${fullName} (${place}): ${message.split('\n')[0]}`
}

const failedTests = testResults.flatMap(({ name, status, message, assertionResults }) => {
  const failed = assertionResults.filter((test) => test.status === 'failed')
  // A test file that can't be loaded counts as failed, although none of its tests has failed.
  return status === 'failed' && failed.length === 0 ? [`${name} ${message}`] : failed.map(describeFailure)
})
// Vitest can also fail between tests, and then the report names no failed test.
if (status !== 0 && failedTests.length === 0) failedTests.push('vitest, outside of any test')
failures.push(...failedTests)

/**
 * A test that passed but has failure messages failed before it was repeated.
 */
const flaky = testResults
  .flatMap(({ assertionResults }) => assertionResults)
  .filter((test) => test.status === 'passed' && test.failureMessages?.length)
for (const test of flaky) console.log(`only at the second try: ${describeFailure(test)}`)
for (const failure of failures) console.error(`failed: ${failure}`)
console.log(`${numPassedTests} passed, ${failures.length} failed`)
process.exitCode = failures.length === 0 ? 0 : 1
