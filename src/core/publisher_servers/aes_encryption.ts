import { createCipheriv, createDecipheriv } from 'node:crypto'

/** Key and initialization vector for AES, 16 characters each. The account server has the same ones. */
interface Cipher {
  readonly key: string
  readonly iv: string
}

const algorithm = 'aes-128-cbc'

/** Encrypts messages for the account server and decrypts its responses. Only HTTPS keeps them secret, not this encryption. */
export const CryptoHelper = {
  encryptAES(message: Uint8Array, { key, iv }: Cipher): string {
    const cipher = createCipheriv(algorithm, key, iv)
    return Buffer.concat([cipher.update(message), cipher.final()]).toString('base64')
  },

  /** Decrypts a response of the account server. Throws if this isn't possible. */
  decryptAES(packed: string, { key, iv }: Cipher): Uint8Array {
    const cipher = createDecipheriv(algorithm, key, iv)
    return Buffer.concat([cipher.update(Buffer.from(packed, 'base64')), cipher.final()])
  },
}
