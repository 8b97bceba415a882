import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import { request } from './request.ts'

test('a connection that the server has closed while the phone was put aside ends no sync', async () => {
  const known = new WeakSet<object>()
  const server = createServer(({ socket }, response) => {
    if (known.has(socket)) socket.destroy()
    else response.end('here')
    known.add(socket)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
  for (let time = 0; time < 3; time++) {
    const response = await request(address, { signal: new AbortController().signal })
    expect(await response.text()).toBe('here')
  }
})
