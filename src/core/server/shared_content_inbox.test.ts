/*
 * Posts multipart forms to `SharedContentInbox` and checks what is waiting afterwards. Opening the
 * inbox again on the same folder plays a restart of the core, so the helpers read the reassigned
 * `shares`.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { expect, test } from 'vitest'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { SharedContentInbox } from './shared_content_inbox.ts'

test('keeps shared content until the page has saved it, even if the core ends before that', async () => {
  const paths = new PathHelper(await testFolder())
  let shares = await SharedContentInbox.open(paths)
  const share = async (text: string) => {
    const form = new FormData()
    form.set('text', text)
    form.append('files', new Blob([text]), `${text}.txt`)
    const { headers, body } = new Response(form)
    // The headers carry the boundary of the form, without which Busboy can't split the body.
    const request = Object.assign(Readable.from(body ?? []), { headers: Object.fromEntries(headers) })
    const response = { writeHead: () => response, end: () => {} }
    await shares.receive(request as unknown as IncomingMessage, response as unknown as ServerResponse)
  }
  const waiting = () => [shares.waiting.text, shares.waiting.files.map(({ name }) => name)]
  await share('sea')
  await share('lake')
  expect(waiting()).toEqual(['sea\nlake', ['sea.txt', 'lake.txt']])
  // This is the id of `lake`, so forgetting it removes `sea` too, but not the later `wood`.
  const { id } = shares.waiting
  shares = await SharedContentInbox.open(paths)
  expect(waiting()).toEqual(['sea\nlake', ['sea.txt', 'lake.txt']])
  await share('wood')
  await shares.forget(id)
  expect(waiting()).toEqual(['wood', ['wood.txt']])

  // A page repeats this call if the core ended during it.
  shares = await SharedContentInbox.open(paths)
  // The id is gone by now: `indexOf` gives -1, and `slice(0, 0)` removes nothing.
  await shares.forget(id)
  expect(waiting()).toEqual(['wood', ['wood.txt']])
  // 4 × 2^21 bytes are 8 MiB, twice the limit.
  await expect(share('long'.repeat(1 << 21))).rejects.toThrow('too long')
})
