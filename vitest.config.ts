import { readdirSync, readFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { join } from 'node:path'
import { defineConfig } from 'vitest/config'
import { testTimeout } from './test/test_timeout.ts'

const timeouts = {
  setupFiles: './test/set_default_timeouts.ts',
  expect: { poll: { timeout: testTimeout } },
  testTimeout: 3 * testTimeout,
  hookTimeout: testTimeout,
}

const unit = {
  ...timeouts,
  setupFiles: [timeouts.setupFiles, './test/reset_globals.ts'],
  environment: 'node',
  env: { TZ: 'Asia/Shanghai' },
}

const unitTests = ['src', 'tools'].flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((path) => /\.test\.tsx?$/.test(path))
    .map((path) => join(folder, path)),
)
/** Whether a test file replaces modules or leaves layers open, which would affect the next file in the same process. */
const needsIsolation = (path: string) =>
  /vi\.mock\(|\/(layers|toast_helper)\.ts'/.test(readFileSync(path, 'utf8'))

export default defineConfig({
  test: {
    // More workers than cores make a busy machine slower, and tests time out.
    maxWorkers: availableParallelism(),
    // Without isolation, a process loads each module only once for all of its test files.
    projects: [
      {
        test: {
          ...unit,
          name: 'unit',
          include: unitTests.filter((path) => !needsIsolation(path)),
          isolate: false,
        },
      },
      { test: { ...unit, name: 'isolated unit', include: unitTests.filter(needsIsolation) } },
      {
        test: {
          name: 'end-to-end',
          include: ['test/**/*.test.ts'],
          environment: 'node',
          // The tests of exported pages need their style sheets.
          css: true,
          ...timeouts,
          isolate: false,
          // A browser can fail on a busy machine. `npm test` lists the tests that passed only at the second try.
          retry: 1,
        },
      },
    ],
  },
})
