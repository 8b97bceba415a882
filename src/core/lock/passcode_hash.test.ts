/*
 * Checks the stored form of a passcode from both sides: what encoding writes, and which digits
 * verification accepts for records that are new, foreign, plain or damaged. Nothing is mocked, so
 * the hashes are really computed.
 */
import { expect, test } from 'vitest'
import { ScreenLockHelper } from './passcode_hash.ts'

const { encode, verify, digitCount, isPlain } = ScreenLockHelper

test('verifies only the right passcode, and stores a salted hash', async () => {
  const [record, other] = await Promise.all([encode('4711'), encode('4711')])
  expect(record).toMatch(/^pbkdf2-sha256\$4\$\d+\$[0-9a-f]{32}\$[0-9a-f]{64}$/)
  expect(record).not.toBe(other)
  expect([digitCount(record), isPlain(record)]).toEqual([4, false])
  // Of the wrong passcodes, only 4712 gets as far as the key comparison; the others fail because
  // their length isn't 4.
  expect(
    await Promise.all(['4711', '4712', '471', '47110', ''].map((digits) => verify(digits, record))),
  ).toEqual([true, false, false, false, false])
})

test('verifies a hash that another program has created', async () => {
  // This hash was created in Python: hashlib.pbkdf2_hmac('sha256', b'0815', bytes(range(16)), 1000)
  const key = '535f9eb744a6f572b0e1825d6a5004543dd1f13b22c3a0d11535b22293be57c8'
  expect(await verify('0815', `pbkdf2-sha256$4$1000$000102030405060708090a0b0c0d0e0f$${key}`)).toBe(true)
})

test('accepts the plain passcodes of earlier versions', async () => {
  expect([digitCount('4711'), isPlain('4711')]).toEqual([4, true])
  expect([await verify('4711', '4711'), await verify('4712', '4711')]).toEqual([true, false])
})

test.each(['', 'pbkdf2-sha256$4$1000$00$00', 'pbkdf2-sha256$0$0$$', 'broken'])(
  'accepts no passcode for the record %j',
  async (record) => {
    // Trying the record as its own passcode shows that a damaged record isn't compared as if it
    // were plain digits.
    for (const digits of ['', '0', '0000', record]) expect(await verify(digits, record)).toBe(false)
  },
)
