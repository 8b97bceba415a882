import { expect, test, vi } from 'vitest'
import { Speed } from './speed.ts'

test('a figure tells how fast files come, and not how long nobody has asked for any', () => {
  const clock = vi.spyOn(performance, 'now')
  const told: string[] = []
  const speed = new Speed((text) => told.push(text))
  for (const start of [60_000, 900_000]) {
    for (let time = 0; time <= 1000; time += 100) {
      clock.mockReturnValue(start + time)
      speed.note(1024 * 100)
    }
  }
  clock.mockRestore()
  expect(told).toEqual(['1000.0 KB/s', '1000.0 KB/s'])
})
