import { expect, test, vi } from 'vitest'
import { AutoSave } from './auto_save.ts'

test('who writes on and on without a rest is saved every few seconds', () => {
  vi.useFakeTimers()
  let unsaved = 0
  let most = 0
  const save = () => {
    unsaved = 0
  }
  const autoSave = new AutoSave({ autoSave: save, keepUnsaved() {}, isAtRisk: false })
  for (let letter = 0; letter < 300; letter++) {
    autoSave.soon()
    most = Math.max(most, ++unsaved)
    vi.advanceTimersByTime(100)
  }
  expect(most).toBeLessThanOrEqual(50)
  vi.useRealTimers()
})
