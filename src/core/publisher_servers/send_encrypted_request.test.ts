/*
 * Sends requests through `DiaryAdapter` to a local HTTP server and checks what comes back. The
 * server decrypts each body with the same cipher and packs the message into the `data` of its own
 * encrypted response, so one round trip covers encryption and decryption on both sides. A fixed
 * ciphertext is compared first, because two matching mistakes would cancel out in a round trip.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { create, fromBinary, toBinary } from '@bufbuild/protobuf'
import { anyPack, anyUnpack } from '@bufbuild/protobuf/wkt'
import { expect, onTestFinished, test } from 'vitest'
import { classifyError } from '#common/errors/error_reason.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { readServiceKeys } from '#core/settings/service_keys.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { CryptoHelper } from './aes_encryption.ts'
import { ResponseSchema } from './api_pb.ts'
import { PublisherClient } from './publisher_client.ts'
import { DiaryAdapter } from './send_encrypted_request.ts'

const cipher = { key: '0123456789abcdef', iv: 'fedcba9876543210' }

/** Starts a server that returns each message it receives inside its response. */
async function startAccountServer() {
  // Shared by the request handler and `sendNonsense`, so the switch affects each response sent
  // after it.
  let isValid = true
  const server = createServer(async (question, reply) => {
    const packed = Buffer.concat(await question.toArray()).toString()
    // `String` would turn a missing header into 'undefined'. The '' expected for the request
    // without `did` therefore means that the header is sent, but empty.
    const value = create(ResponseSchema, { code: 200, msg: String(question.headers.d_id) })
    // A GET request has no body, so there is nothing to decrypt and `data` stays unset.
    if (packed) {
      const heard = fromBinary(ResponseSchema, CryptoHelper.decryptAES(packed, cipher))
      value.data = anyPack(ResponseSchema, heard)
    }
    reply.end(isValid ? CryptoHelper.encryptAES(toBinary(ResponseSchema, value), cipher) : 'Hello')
  })
  // Port 0 lets the system choose a free port, which `address()` knows only once the server
  // listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  const services = readServiceKeys({
    DIARY_ACCOUNT_SERVER: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    DIARY_ACCOUNT_CIPHER_KEY: cipher.key,
    DIARY_ACCOUNT_CIPHER_IV: cipher.iv,
  })
  const locator = await setupLocator({ home: await testFolder(), album: '', services })
  const sendNonsense = () => {
    isValid = false
  }
  return { servers: locator.get(PublisherClient), goMad: sendNonsense }
}

test('encrypts messages in both directions, and throws for any other response', async () => {
  // Any other AES program returns the same text for this message and this key.
  expect(CryptoHelper.encryptAES(Buffer.from('calvorin'), cipher)).toBe('G0+PcUgefsfkIunrV3zyeg==')
  const { servers, goMad } = await startAccountServer()
  const message = { schema: ResponseSchema, value: create(ResponseSchema, { code: 7, msg: '你好' }) }
  const { code, msg, data } = await DiaryAdapter.requestV2(servers, '/login', { message, did: 'mine' })
  expect([code, msg]).toEqual([200, 'mine'])
  expect(data && anyUnpack(data, ResponseSchema)).toMatchObject({ code: 7, msg: '你好' })
  expect(await DiaryAdapter.requestV2(servers, '/info')).toMatchObject({ code: 200, msg: '' })
  goMad()
  expect(await DiaryAdapter.requestV2(servers, '/info').then(String, classifyError)).toBe('errorServer')
})
