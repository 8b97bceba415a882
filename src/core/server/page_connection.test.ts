/*
 * Drives `PageConnection` with event emitters in place of WebSockets: a test emits an encoded call
 * as a `message` and reads the answer from the `send` mock. Calls that fail must still be
 * answered, and a replaced page must not reach the API.
 */
import { EventEmitter } from 'node:events'
import { expect, test, vi } from 'vitest'
import { decodeMessage } from '#common/calls/message.ts'
import { PageConnection } from './page_connection.ts'

const api = {
  get closed(): never {
    throw new Error('This service could not start')
  },
  odd: {
    text: () => Promise.reject('a text'),
    nothing: () => Promise.reject(),
  },
}

/**
 * Has no `isSet`, so the check for a replaced page applies only where a test adds it.
 */
const unlocked = { isLocked: false, disconnectPage() {}, untilUnlocked: async () => {} }

test.each([
  ['of a service that could not start', 'closed.read'],
  ['that rejects with a text', 'odd.text'],
  ['that rejects without a reason', 'odd.nothing'],
  ['of a missing function', 'odd.missing'],
  ['of an inherited function', 'odd.toString'],
  ['of a missing service', 'missing.read'],
])('responds with an error to a call %s', async (_, name) => {
  const socket = Object.assign(new EventEmitter(), { send: vi.fn() })
  new PageConnection(api as never, unlocked as never, () => {}).accept(socket as never)
  socket.emit('message', JSON.stringify({ t: 'q', i: '1', m: name, a: [] }))
  await vi.waitFor(() => expect(socket.send).toHaveBeenCalled())
  // Even a rejection with a text or without a reason must arrive as an `Error`, under the id of
  // its call.
  expect(decodeMessage(socket.send.mock.lastCall?.[0])).toMatchObject({ i: '1', e: expect.any(Error) })
})

test('ignores calls of a page after another one has replaced it', async () => {
  const read = vi.fn()
  const connection = new PageConnection(
    { odd: { read } } as never,
    { ...unlocked, isSet: true } as never,
    () => {},
  )
  const pages = [0, 1].map(() => Object.assign(new EventEmitter(), { send: vi.fn(), close: vi.fn() }))
  for (const page of pages) connection.accept(page as never)
  // The mocked `close` emits nothing, so page 0 can still call after page 1 has replaced it. It
  // gets an error as its answer.
  for (const [index, page] of pages.entries()) {
    page.emit('message', JSON.stringify({ t: 'q', i: '1', m: 'odd.read', a: [index] }))
    await vi.waitFor(() => expect(page.send).toHaveBeenCalled())
  }
  expect(read.mock.calls).toEqual([[1]])
})
