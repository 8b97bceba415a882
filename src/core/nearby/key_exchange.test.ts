import type { IncomingMessage } from 'node:http'
import { expect, test } from 'vitest'
import { KeyExchange, RequestSigner } from './key_exchange.ts'

test('accepts a signed request only once, and only on the other device', () => {
  const [anna, ben] = [new KeyExchange(), new KeyExchange()]
  const [secret, same] = [anna.secretWith(ben.publicKey), ben.secretWith(anna.publicKey)]
  if (!secret || !same) throw new Error('They share no secret')
  const ofAnna = new RequestSigner({ secret, own: 'Anna', other: 'Ben' })
  const ofBen = new RequestSigner({ secret: same, own: 'Ben', other: 'Anna' })
  const request = (url: string, headers: object) => ({ method: 'GET', url, headers }) as IncomingMessage

  const headers = ofBen.sign('GET', '/files')
  expect(ofAnna.isValidOn(request('/download', headers))).toBe(false)
  expect(ofBen.isValidOn(request('/files', headers))).toBe(false)
  expect(ofAnna.isValidOn(request('/files', headers))).toBe(true)
  expect(ofAnna.isValidOn(request('/files', headers))).toBe(false)
  expect(ofAnna.isValidOn(request('/files', {}))).toBe(false)
})
