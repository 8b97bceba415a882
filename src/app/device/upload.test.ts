import { expect, test } from 'vitest'
import { sleep } from '#common/time/sleep.ts'
import { type Carry, uploadFiles } from './upload.ts'

const named = (name: string) => new File([name], name, { type: 'image/jpeg', lastModified: 5 })

/** Files that arrive when the test says so. */
function slowLine() {
  const arrive = new Map<string, () => void>()
  const fail = new Map<string, (error: Error) => void>()
  const carry: Carry = (file, signal, onSent) =>
    new Promise((resolve, reject) => {
      arrive.set(file.name, () => {
        onSent(file.size)
        resolve(`/up/${file.name}`)
      })
      fail.set(file.name, reject)
      signal.addEventListener('abort', () => reject(signal.reason))
    })
  return { carry, arrive, fail }
}

test('files go over a few at a time and come back in the order of choosing', async () => {
  const { carry, arrive } = slowLine()
  const shares: number[] = []
  const picked = uploadFiles(
    ['a', 'b', 'c', 'd'].map(named),
    { onProgress: (share) => shares.push(share) },
    carry,
  )
  expect([...arrive.keys()]).toEqual(['a', 'b', 'c'])
  for (const name of ['c', 'b']) arrive.get(name)?.()
  await sleep()
  for (const name of ['d', 'a']) arrive.get(name)?.()
  expect((await picked).map(({ path }) => path)).toEqual(['/up/a', '/up/b', '/up/c', '/up/d'])
  expect((await picked)[0]).toEqual({
    path: '/up/a',
    name: 'a',
    size: 1,
    lastModified: 5,
  })
  expect(shares).toEqual([0.25, 0.5, 0.75, 1])
})

test('one file that fails stops the others, and the caller hears why', async () => {
  const { carry, arrive, fail } = slowLine()
  const picked = uploadFiles(['a', 'b', 'c', 'd'].map(named), {}, carry)
  fail.get('b')?.(new Error('No space left'))
  await expect(picked).rejects.toThrow('No space left')
  await sleep()
  expect(arrive.has('d')).toBe(false)
})

test('the person can stop it', async () => {
  const { carry } = slowLine()
  const stop = new AbortController()
  const picked = uploadFiles([named('a')], { signal: stop.signal }, carry)
  stop.abort()
  await expect(picked).rejects.toThrow('abort')
})
