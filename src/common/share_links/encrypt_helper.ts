import { base64, utf8 } from '@scure/base'

/** Texts as Base64. It hides nothing: it lets any text travel within a link. */
export const EncryptHelper = {
  encodeBase64: (text: string): string => base64.encode(utf8.decode(text)),

  /** Throws when the text is no Base64, or holds no UTF-8. */
  decodeBase64: (text: string): string => utf8.encode(base64.decode(text)),
}
