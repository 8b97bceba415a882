import { readdirSync, readFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { join } from 'node:path'
import { defineConfig } from 'vitest/config'
import { testTimeout } from './test/test_timeout.ts'

const patient = {
  setupFiles: './test/set_default_timeouts.ts',
  expect: { poll: { timeout: testTimeout } },
  testTimeout: 3 * testTimeout,
  hookTimeout: testTimeout,
}

const unit = {
  ...patient,
  setupFiles: [patient.setupFiles, './test/reset_globals.ts'],
  environment: 'node',
  env: { TZ: 'Asia/Shanghai' },
}

const unitTests = ['src', 'tools'].flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((path) => /\.test\.tsx?$/.test(path))
    .map((path) => join(folder, path)),
)
/** Test files that replace a module, or leave something open on the page: the next one would find it so. */
const leavesTraces = (path: string) =>
  /vi\.mock\(|\/(layers|toast_helper)\.ts'/.test(readFileSync(path, 'utf8'))

export default defineConfig({
  test: {
    // Much of their time tests wait for a disk, or for something to be seen.
    maxWorkers: Math.ceil(1.5 * availableParallelism()),
    // Without isolation a process runs many files, and loads each module once for all of them.
    projects: [
      {
        test: {
          ...unit,
          name: 'unit',
          include: unitTests.filter((path) => !leavesTraces(path)),
          isolate: false,
        },
      },
      { test: { ...unit, name: 'apart', include: unitTests.filter(leavesTraces) } },
      {
        test: {
          name: 'journeys',
          include: ['test/**/*.test.ts'],
          environment: 'node',
          // Exported pages bring their own look.
          css: true,
          ...patient,
          isolate: false,
          // A browser on a busy machine may stumble once. The run names each that did.
          retry: 1,
        },
      },
    ],
  },
})
