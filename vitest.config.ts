import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'unit',
          include: ['src/**/*.test.{ts,tsx}', 'tools/**/*.test.ts'],
          environment: 'node',
          env: { TZ: 'Asia/Shanghai' },
          // A slow disk is no fault of the diary.
          testTimeout: 60_000,
        },
      },
      {
        test: {
          name: 'journeys',
          include: ['test/**/*.test.ts'],
          environment: 'node',
          testTimeout: 60_000,
          hookTimeout: 60_000,
          // As long as a hand waits for the page.
          expect: { poll: { timeout: 10_000 } },
          maxWorkers: 4,
          // After the quick ones, so that nothing competes with the browsers.
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
