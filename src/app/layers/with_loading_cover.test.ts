/*
 * Checks how `withLoadingCover` handles overlapping tasks: the newest cover is shown, and each one
 * goes away when its task succeeds, rejects or throws.
 */
import { expect, test } from 'vitest'
import { loadingCover, withLoadingCover } from './with_loading_cover.ts'

test('the cover stays until the last of several tasks has ended, also when one fails', async () => {
  let endFirst: () => void = () => {}
  const first = withLoadingCover('first', () => new Promise<void>((resolve) => (endFirst = resolve)))
  const second = withLoadingCover('second', () => Promise.reject(new Error('full disk')))
  expect(loadingCover.value?.text).toBe('second')
  await expect(second).rejects.toThrow('full disk')
  expect(loadingCover.value?.text).toBe('first')
  endFirst()
  await first
  expect(loadingCover.value).toBeUndefined()

  // This task throws before it returns a promise. The caller still gets a rejected promise and the
  // cover is removed, because the task is called inside the `try` block of an async function.
  const throwsAtOnce = withLoadingCover('third', () => {
    throw new Error('no file')
  })
  await expect(throwsAtOnce).rejects.toThrow('no file')
  expect(loadingCover.value).toBeUndefined()
})

test('a task can update its text and progress', async () => {
  await withLoadingCover('started', async (update) => {
    update({ text: 'half done', share: 0.5 })
    expect(loadingCover.value).toEqual({ text: 'half done', share: 0.5 })
  })
  expect(loadingCover.value).toBeUndefined()
})
