import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { layers } from '#app/layers/layers.ts'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import { uploadFiles } from './upload.ts'
import { uploadWithProgress } from './upload_progress.tsx'

vi.mock('./upload.ts', () => ({ uploadFiles: vi.fn() }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('an upload that ends closes only its own progress display, and cancels no other upload', async () => {
  const ends: (() => void)[] = []
  vi.mocked(uploadFiles).mockImplementation(([file], { signal } = {}) => {
    const { name = '', size = 0 } = file ?? {}
    return new Promise<ChosenFile[]>((resolve, reject) => {
      ends.push(() => resolve([{ path: name, name, size, lastModified: 0 }]))
      signal?.addEventListener('abort', () => reject(signal.reason))
    })
  })
  void layers.push({ view: { kind: 'page', content: {} as never, transition: 'slide' } })
  const video = uploadWithProgress([new File([], 'video')])
  await vi.advanceTimersByTimeAsync(1000)
  expect(layers.canPop).toBe(true)
  const photo = uploadWithProgress([new File([], 'photo')])
  ends[1]?.()
  expect(await photo).toMatchObject([{ name: 'photo' }])
  await vi.advanceTimersByTimeAsync(1000)
  ends[0]?.()
  expect(await video).toMatchObject([{ name: 'video' }])
  expect(layers.canPop).toBe(false)
})
