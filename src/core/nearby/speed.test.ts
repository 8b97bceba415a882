import { expect, onTestFinished, test, vi } from 'vitest'
import { Speed } from './speed.ts'

test('shows the download speed, and clears it when no data arrives', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const told: string[] = []
  const speed = new Speed((text) => told.push(text))
  for (const rest of [60_000, 900_000]) {
    for (let piece = 0; piece <= 10; piece++) {
      speed.note(1024 * 100)
      vi.advanceTimersByTime(100)
    }
    vi.advanceTimersByTime(rest)
  }
  expect(told).toEqual(['1000.0 KB/s', '', '1000.0 KB/s', ''])
})
