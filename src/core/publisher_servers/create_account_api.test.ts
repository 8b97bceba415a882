/*
 * Runs the account functions against a local market server, with settings in a test folder. Each
 * test opens its own server and home through `openAccounts`. The tests compare the returned
 * answers with what is left behind: the stored `user` record, the files on the disk and the
 * requests that the server has recorded.
 */
import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { readServiceKeys } from '#core/settings/service_keys.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { accountCipher, passwordResetCode } from '../../../tools/market/market_accounts.ts'
import { MarketServer } from '../../../tools/market/market_server.ts'
import { CryptoHelper } from './aes_encryption.ts'
import { createAccountAndMarketApi } from './create_account_and_market_api.ts'

async function openAccounts() {
  const server = await MarketServer.start()
  onTestFinished(() => server.stop())
  // The service settings come from the started server, so it must run before the locator is set
  // up.
  const services = readServiceKeys(server.env)
  const home = await testFolder()
  const locator = await setupLocator({ home, album: '', services })
  const settings = locator.get(KeyValueStore)
  return {
    home,
    server,
    settings,
    user: () => settings.record('user'),
    network: createAccountAndMarketApi(locator),
  }
}

const [email, password] = ['ann@example.org', 'only4Ann']

test('creates and deletes an account, and stores its token only among the secrets', async () => {
  const { home, server, settings, user, network } = await openAccounts()
  // A refusal arrives as an answer with code 400 instead of an exception, and no token is stored.
  expect(await network.register(email, 'short')).toMatchObject({
    code: 400,
    msg: 'The password is too short',
  })
  expect(user()?.token ?? '').toBe('')
  expect(await network.register(email, password)).toMatchObject({ code: 200 })
  const token = user()?.token ?? ''
  expect([user()?.email, token]).toEqual([email, expect.stringMatching(/.{30}/)])
  await network.getCurUserInfo()
  expect(server.requests.at(-1)?.headers.authorization).toBe(`Bearer ${token}`)

  // Settings may still wait to be written. Without this, the search below could miss a file that
  // contains the token.
  await settings.flushed()
  for (const file of await readdir(home, { recursive: true, withFileTypes: true })) {
    if (!file.isFile() || file.name.startsWith('secrets.json')) continue
    // `latin1` maps each byte to one character, so binary files can be searched too. The file name
    // is part of the comparison below so that a failure shows which file contains a secret.
    const content = await readFile(join(file.parentPath, file.name), 'latin1')
    expect([file.name, content.includes(token), content.includes(password)]).toEqual([
      file.name,
      false,
      false,
    ])
  }

  expect(await network.logout()).toMatchObject({ code: 200 })
  // `DeviceId` clears `kDidV2` itself when the token disappears from the `user` record. The
  // failing sign-in after this shows that the account is gone, not just the session.
  expect([user()?.email, user()?.token, settings.get('kDidV2')]).toEqual(['', '', ''])
  expect(await network.loginV2(email, password)).toMatchObject({ code: 400 })
})

test('sets a new password with the code from the email', async () => {
  const { user, network } = await openAccounts()
  await network.register(email, password)
  expect(await network.getVerifyCode(email)).toMatchObject({ code: 200 })
  expect(await network.resetPwd(email, '000000', 'new4Ann')).toMatchObject({ code: 400 })
  expect(await network.resetPwd(email, passwordResetCode, 'new4Ann')).toMatchObject({ code: 200 })
  expect(await network.loginV2(email, password)).toMatchObject({ code: 400 })
  expect(await network.loginV2(email, 'new4Ann')).toMatchObject({ code: 200 })
  expect(user()?.email).toBe(email)
})

test('sends a sign-in in the format that the server expects', async () => {
  const { server, network } = await openAccounts()
  await network.loginV2(email, password)
  const { method, path, headers, body } = server.requests[0] ?? {}
  // A Protobuf message written by hand: 10 is the tag of field 1 with a length (1 × 8 + 2), and 18
  // that of field 2 (2 × 8 + 2). One byte per length is enough because both texts are shorter than
  // 128 bytes.
  const bytes = [10, email.length, ...Buffer.from(email), 18, password.length, ...Buffer.from(password)]
  expect([method, path]).toEqual(['POST', '/authorizer/v2/user/login'])
  // Node.js gives the names of received headers in lower case, hence `vercode` for the `verCode`
  // that was sent.
  expect(headers).toMatchObject({
    os: 'Android',
    vercode: '2',
    d_id: expect.stringMatching(/^[0-9a-f]{32}$/),
  })
  // The comparison works because AES-CBC gives the same result for the same key, initialization
  // vector and message.
  expect(body).toBe(CryptoHelper.encryptAES(Uint8Array.from(bytes), accountCipher))
})
