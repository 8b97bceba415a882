/*
 * Checks how long toasts stay visible and how locking holds them back, with fake timers in place
 * of real waiting. The toast state belongs to the module and outlives a test, so each test runs
 * the clock until its last toast is hidden.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { lockState } from '#app/bridge/lock.ts'
import { ToastHelper, toast } from './toast_helper.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a second toast replaces the first and is shown for its own two seconds', () => {
  ToastHelper.showToast('')
  expect(toast.value.visible).toBe(false)
  ToastHelper.showToast('first')
  vi.advanceTimersByTime(1500)
  ToastHelper.showToast('second')
  expect(toast.value).toEqual({ text: 'second', visible: true })
  // The first toast's timer was due 500 ms into this wait, so it must have been cancelled.
  vi.advanceTimersByTime(1999)
  expect(toast.value.visible).toBe(true)
  vi.advanceTimersByTime(1)
  expect(toast.value.visible).toBe(false)
})

test('a longer text is shown longer', () => {
  ToastHelper.showToast(
    'The folder in the address is not there. Create it on the server, or correct the address.',
  )
  // 88 bytes at 45 ms each give 3960 ms.
  vi.advanceTimersByTime(3900)
  expect(toast.value.visible).toBe(true)
  vi.advanceTimersByTime(2000)
  expect(toast.value.visible).toBe(false)
})

test('the lock page hides messages of the diary, which then come after unlocking', () => {
  const setLocked = (isLocked: boolean) => {
    lockState.value = { ...lockState.value, isLocked }
  }
  // Early: the visible toast is withdrawn by locking. Otherwise it is held back at once.
  for (const isEarly of [true, false]) {
    setLocked(!isEarly)
    ToastHelper.showToast('Save failed')
    setLocked(true)
    expect(toast.value.visible).toBe(false)
    ToastHelper.showLockMessage('Set up a fingerprint first')
    expect(toast.value.visible).toBe(true)
    vi.advanceTimersByTime(9000)
    setLocked(false)
    expect(toast.value).toEqual({ text: 'Save failed', visible: true })
    // A toast still visible here would be held back by the next pass's lock and hide a failure.
    vi.advanceTimersByTime(9000)
  }
})
