import { expect, test } from 'vitest'
import { formatSize } from './format_size.ts'

test.each([
  [0, '0.0B'],
  [102, '102.0B'],
  [200, '0.19KB'],
  [1023, '0.99KB'],
  [1536, '1.5KB'],
  [104_857.6, '0.1MB'],
  [107_374_182.4, '0.1GB'],
  [5 * 1024 ** 4, '5120.0GB'],
])('formats %d bytes as %s', (bytes, text) => {
  expect(formatSize(bytes)).toBe(text)
})
