/*
 * Checks which entry the shared `loading` signal shows while tasks overlap, fail or report
 * progress.
 */
import { expect, test } from 'vitest'
import { loading, withLoading } from './loading.ts'

test('the cover stays until the last of several tasks has ended, also when one fails', async () => {
  let endFirst: () => void = () => {}
  const first = withLoading('first', () => new Promise<void>((resolve) => (endFirst = resolve)))
  const second = withLoading('second', () => Promise.reject(new Error('full disk')))
  // The newest task is shown. Its entry is still there although it has failed, because the cleanup
  // runs only after an `await`.
  expect(loading.value?.text).toBe('second')
  await expect(second).rejects.toThrow('full disk')
  expect(loading.value?.text).toBe('first')
  endFirst()
  await first
  expect(loading.value).toBeUndefined()

  // This task throws before it returns a promise, yet the caller gets a rejection and the entry is
  // removed.
  const throwsAtOnce = withLoading('third', () => {
    throw new Error('no file')
  })
  await expect(throwsAtOnce).rejects.toThrow('no file')
  expect(loading.value).toBeUndefined()
})

test('a task can update its text and progress', async () => {
  await withLoading('started', async (update) => {
    update({ text: 'half done', share: 0.5 })
    expect(loading.value).toEqual({ text: 'half done', share: 0.5 })
  })
  expect(loading.value).toBeUndefined()
})
