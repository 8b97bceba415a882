import { EventEmitter } from 'node:events'
import type { ServerResponse } from 'node:http'
import { afterEach, expect, test, vi } from 'vitest'
import { OutgoingTransferEndDetector } from './outgoing_transfer_end_detector.ts'

afterEach(() => void vi.useRealTimers())

test('ends the transfer when the device is silent, but not during a long download', async () => {
  vi.useFakeTimers()
  const run = new OutgoingTransferEndDetector()
  let end: boolean | undefined
  void run.ended.then((succeeded) => {
    end = succeeded
  })
  const film = new EventEmitter()
  run.track(film as ServerResponse)
  await vi.advanceTimersByTimeAsync(3_600_000)
  expect(end).toBeUndefined()
  film.emit('close')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(end).toBeUndefined()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(end).toBe(false)
  expect(vi.getTimerCount()).toBe(0)
})
