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
          setupFiles: 'test/patience.ts',
          expect: { poll: { timeout: 20_000 } },
          // A slow computer is no fault of the diary.
          testTimeout: 180_000,
          hookTimeout: 60_000,
        },
      },
      {
        test: {
          name: 'journeys',
          include: ['test/**/*.test.ts'],
          environment: 'node',
          // Exported pages bring their own look.
          css: true,
          testTimeout: 180_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 20_000 } },
          maxWorkers: 4,
          // After the quick ones, so that nothing competes with the browsers.
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
