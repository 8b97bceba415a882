/*
 * Gives AutoSave a change every 100 ms for 30 simulated seconds and checks how many letters wait
 * at the worst moment: 50 letters are 5 seconds of typing.
 */
import { expect, test, vi } from 'vitest'
import { AutoSave } from './auto_save.ts'

test('saves every few seconds while the user types without a pause', () => {
  vi.useFakeTimers()
  let unsaved = 0
  let most = 0
  const save = () => {
    unsaved = 0
  }
  const autoSave = new AutoSave({
    autoSave: save,
    storeUnsavedText() {},
    storeFinalState() {},
    isAtRisk: false,
  })
  for (let letter = 0; letter < 300; letter++) {
    autoSave.schedule()
    most = Math.max(most, ++unsaved)
    vi.advanceTimersByTime(100)
  }
  expect(most).toBeLessThanOrEqual(50)
  vi.useRealTimers()
})
