import { pbkdf2, randomBytes } from 'node:crypto'
import { promisify } from 'node:util'
import { isSameSecret } from '#core/server/is_same_secret.ts'

const scheme = 'pbkdf2-sha256'
/** Number of PBKDF2 iterations for new passcodes. It can be increased, because each stored hash contains its own number. */
const iterations = 120_000

/**
 * Creates and checks the stored form of a passcode: pbkdf2-sha256$length$iterations$salt$key, or "" if there is none. It
 * doesn't contain the passcode. Older app versions stored the passcode itself, which is accepted until it is replaced.
 */
export const ScreenLockHelper = {
  /** Returns the hash to store for a passcode. It is different each time, because the salt is random. */
  async encode(digits: string): Promise<string> {
    const salt = randomBytes(16).toString('hex')
    return [scheme, digits.length, iterations, salt, await derive(digits, salt, iterations)].join('$')
  },

  digitCount: (record: string): number =>
    ScreenLockHelper.isPlain(record) ? record.length : (parse(record)?.digitCount ?? 0),

  /** Whether the digits are the stored passcode. Returns false for all digits if the record is empty or damaged. */
  async verify(digits: string, record: string): Promise<boolean> {
    if (ScreenLockHelper.isPlain(record)) return digits === record
    const known = parse(record)
    if (known?.digitCount !== digits.length) return false
    return isSameSecret(await derive(digits, known.salt, known.iterations), known.key)
  },

  isPlain: (record: string): boolean => /^[0-9]+$/.test(record),
}

async function derive(digits: string, salt: string, iterations: number): Promise<string> {
  const key = await promisify(pbkdf2)(digits, Buffer.from(salt, 'hex'), iterations, 32, 'sha256')
  return key.toString('hex')
}

function parse(record: string) {
  const parts = /^pbkdf2-sha256\$([1-9]\d?)\$([1-9]\d{0,7})\$([0-9a-f]{32})\$([0-9a-f]{64})$/.exec(record)
  if (!parts) return undefined
  const [, digitCount, iterations, salt = '', key = ''] = parts
  return { digitCount: Number(digitCount), iterations: Number(iterations), salt, key }
}
