import { S } from '#common/texts/s.ts'
import { isValidUrl } from './favicon_and_image_urls.ts'

/**
 * Matches a web link within a sentence. The link ends at a space, at a Chinese character or punctuation mark, or at the "@" of
 * a user name that follows. An "@" directly after a slash belongs to the link.
 */
const linkInSentence = /https?:\/\/(?:[^\s\u4e00-\u9fa5\u3000-\u303f\uff00-\uffef@]|(?<=\/)@)+/i
const wellFormed = /^https?:\/\/(?:[a-z\d](?:[a-z\d-]{0,61}[a-z\d])?\.)+[a-z]{2,}(?::\d+)?(?:\/?|[/?]\S+)$/i

/** Returns why a web link is invalid, as text in the user's language, or undefined if it is valid. */
export function linkValidationError(link: string): string | undefined {
  if (link === '') return S.pleaseInputLinkAddress
  if (!isValidUrl(link)) return S.pleaseInputValidLinkAddress
  return wellFormed.test(link) ? undefined : S.pleaseInputCorrectLinkFormat
}

/** Returns the whole text if it is a web link, or else the first link in the text. */
export function findLink(text: string): string | undefined {
  const whole = text.trim()
  if (!/[\u4e00-\u9fa5]/.test(whole) && linkValidationError(whole) === undefined) return whole
  return linkInSentence.exec(text)?.[0]
}
