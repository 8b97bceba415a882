import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { bodyLines } from './body_lines.ts'

const maxLines = 4
const maxLetters = 100

/** Returns the text of an entry's body without formats and embeds. */
export const plainText = (body: string): string =>
  QuillDocumentHelper.diaryToPlainText(body).replaceAll('\ufffc', '').trim()

/** Whether an entry is too long for a short card. */
export function isLongBody(body: string): boolean {
  if (QuillDocumentHelper.embedImages(body).length > 0) return true
  if (bodyLines(body).some(({ format }) => format.header)) return true
  const text = plainText(body)
  return text.length > maxLetters || text.split('\n').length > maxLines
}
