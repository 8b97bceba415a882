import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** 32 small hexadecimal digits that stand for a text. They hide nothing. */
export const md5Of = (text: string): string => bytesToHex(md5(utf8ToBytes(text)))
