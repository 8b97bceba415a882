import { expect, onTestFinished, test, vi } from 'vitest'
import { DownloadSpeedMeter } from './download_speed_meter.ts'

test('shows the download speed, and clears it when no data arrives', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const shownTexts: string[] = []
  const speed = new DownloadSpeedMeter((text) => shownTexts.push(text))
  for (const rest of [60_000, 900_000]) {
    for (let part = 0; part <= 10; part++) {
      speed.addBytes(1024 * 100)
      vi.advanceTimersByTime(100)
    }
    vi.advanceTimersByTime(rest)
  }
  expect(shownTexts).toEqual(['1000.0 KB/s', '', '1000.0 KB/s', ''])
})
