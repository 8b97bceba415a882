import { expect, test } from 'vitest'
import { sleep } from '#common/time/sleep.ts'
import { type UploadFile, uploadFiles } from './upload.ts'

const named = (name: string) => new File([name], name, { type: 'image/jpeg', lastModified: 5 })

/** Simulates uploads that end only when the test says so. */
function manualUploads() {
  const finish = new Map<string, () => void>()
  const fail = new Map<string, (error: Error) => void>()
  const uploadFile: UploadFile = (file, signal, onSent) =>
    new Promise((resolve, reject) => {
      finish.set(file.name, () => {
        onSent(file.size)
        resolve(`/up/${file.name}`)
      })
      fail.set(file.name, reject)
      signal.addEventListener('abort', () => reject(signal.reason))
    })
  return { uploadFile, finish, fail }
}

test('files are uploaded a few at a time and returned in the order in which they were chosen', async () => {
  const { uploadFile, finish } = manualUploads()
  const progress: number[] = []
  const picked = uploadFiles(
    ['a', 'b', 'c', 'd'].map(named),
    { onProgress: (share) => progress.push(share) },
    uploadFile,
  )
  expect([...finish.keys()]).toEqual(['a', 'b', 'c'])
  for (const name of ['c', 'b']) finish.get(name)?.()
  await sleep()
  for (const name of ['d', 'a']) finish.get(name)?.()
  expect((await picked).map(({ path }) => path)).toEqual(['/up/a', '/up/b', '/up/c', '/up/d'])
  expect((await picked)[0]).toEqual({
    path: '/up/a',
    name: 'a',
    size: 1,
    lastModified: 5,
  })
  expect(progress).toEqual([0.25, 0.5, 0.75, 1])
})

test('a file that fails stops the others, and the caller gets the error', async () => {
  const { uploadFile, finish, fail } = manualUploads()
  const picked = uploadFiles(['a', 'b', 'c', 'd'].map(named), {}, uploadFile)
  fail.get('b')?.(new Error('No space left'))
  await expect(picked).rejects.toThrow('No space left')
  await sleep()
  expect(finish.has('d')).toBe(false)
})

test('the user can cancel an upload', async () => {
  const { uploadFile } = manualUploads()
  const abortController = new AbortController()
  const picked = uploadFiles([named('a')], { signal: abortController.signal }, uploadFile)
  abortController.abort()
  await expect(picked).rejects.toThrow('abort')
})
