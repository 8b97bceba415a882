import { expect, test } from 'vitest'
import { loadingText, withLoading } from './loading.ts'

test('the cover stays until the last of several tasks has ended, also when one fails', async () => {
  let endFirst: () => void = () => {}
  const first = withLoading('first', () => new Promise<void>((resolve) => (endFirst = resolve)))
  const second = withLoading('second', () => Promise.reject(new Error('full disk')))
  expect(loadingText.value).toBe('second')
  await expect(second).rejects.toThrow('full disk')
  expect(loadingText.value).toBe('first')
  endFirst()
  await first
  expect(loadingText.value).toBeUndefined()

  const throwsAtOnce = withLoading('third', () => {
    throw new Error('no file')
  })
  await expect(throwsAtOnce).rejects.toThrow('no file')
  expect(loadingText.value).toBeUndefined()
})

test('a task can say how far it is', async () => {
  await withLoading('started', async (say) => {
    say('half done')
    expect(loadingText.value).toBe('half done')
  })
  expect(loadingText.value).toBeUndefined()
})
