import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** Returns the MD5 hash of a text as 32 hexadecimal digits. It isn't secure: don't use it for secrets. */
export const md5Of = (text: string): string => bytesToHex(md5(utf8ToBytes(text)))
