import { createCipheriv, createDecipheriv } from 'node:crypto'

/** 16 letters and digits each. The account server has the same. */
export interface Cipher {
  readonly key: string
  readonly iv: string
}

const algorithm = 'aes-128-cbc'

/** How messages for the account server are packed, inside the HTTPS that keeps them secret. */
export const CryptoHelper = {
  encryptAES(message: Uint8Array, { key, iv }: Cipher): string {
    const cipher = createCipheriv(algorithm, key, iv)
    return Buffer.concat([cipher.update(message), cipher.final()]).toString('base64')
  },

  /** Throws when the text was packed in another way. */
  decryptAES(packed: string, { key, iv }: Cipher): Uint8Array {
    const cipher = createDecipheriv(algorithm, key, iv)
    return Buffer.concat([cipher.update(Buffer.from(packed, 'base64')), cipher.final()])
  },
}
