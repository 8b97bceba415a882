import { vi } from 'vitest'
import { testTimeout } from './test_timeout.ts'

const { waitFor, waitUntil } = vi
const withTimeout = (options: Parameters<typeof waitFor>[1]) =>
  typeof options === 'number' ? options : { timeout: testTimeout, ...options }
vi.waitFor = (condition, options) => waitFor(condition, withTimeout(options))
vi.waitUntil = (condition, options) => waitUntil(condition, withTimeout(options))
