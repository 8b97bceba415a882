import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { expect, test } from 'vitest'
import { PathHelper } from '#core/files/path_helper.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { SharedContentInbox } from './shared_content_inbox.ts'

test('keeps content that is shared while a page handles the earlier one', async () => {
  const shares = new SharedContentInbox(new PathHelper(await testFolder()))
  const share = async (text: string) => {
    const form = new FormData()
    form.set('text', text)
    form.append('files', new Blob([text]), `${text}.txt`)
    const { headers, body } = new Response(form)
    const request = Object.assign(Readable.from(body ?? []), { headers: Object.fromEntries(headers) })
    const response = { writeHead: () => response, end: () => {} }
    await shares.receive(request as unknown as IncomingMessage, response as unknown as ServerResponse)
  }
  const waiting = () => [shares.waiting.text, shares.waiting.files.map(({ name }) => name)]
  await share('sea')
  await share('lake')
  expect(waiting()).toEqual(['sea\nlake', ['sea.txt', 'lake.txt']])
  const { id } = shares.waiting
  await share('wood')
  shares.forget(id)
  expect(waiting()).toEqual(['wood', ['wood.txt']])
})
