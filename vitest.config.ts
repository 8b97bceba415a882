import { availableParallelism } from 'node:os'
import { defineConfig } from 'vitest/config'
import { patience } from './test/patience.ts'

const patient = {
  setupFiles: 'test/wait_patiently.ts',
  expect: { poll: { timeout: patience } },
  testTimeout: 3 * patience,
  hookTimeout: patience,
}

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'unit',
          include: ['src/**/*.test.{ts,tsx}', 'tools/**/*.test.ts'],
          environment: 'node',
          env: { TZ: 'Asia/Shanghai' },
          ...patient,
        },
      },
      {
        test: {
          name: 'journeys',
          include: ['test/**/*.test.ts'],
          environment: 'node',
          // Exported pages bring their own look.
          css: true,
          ...patient,
          // Most of their time they wait for something to be seen.
          maxWorkers: Math.ceil(1.75 * availableParallelism()),
          // A browser on a busy machine may stumble once. The run names each that did.
          retry: 1,
          // After the quick ones, so that nothing competes with the browsers.
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
