import { base64, utf8 } from '@scure/base'

/** Converts text to Base64, so that a link can contain any text. This is no encryption. */
export const EncryptHelper = {
  encodeBase64: (text: string): string => base64.encode(utf8.decode(text)),

  /** Converts Base64 back to text. Throws if the text isn't Base64, or if the result isn't UTF-8. */
  decodeBase64: (text: string): string => utf8.encode(base64.decode(text)),
}
