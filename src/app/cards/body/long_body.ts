import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import { bodyLines } from './body_lines.ts'

const mostLines = 4
const mostLetters = 100

/** The words alone. A group of pictures leaves nothing behind. */
export const plainText = (body: string): string =>
  QuillDocumentHelper.diaryToPlainText(body).replaceAll('\ufffc', '').trim()

/** Whether a short card has to fold an entry. */
export function isLong(body: string): boolean {
  if (QuillDocumentHelper.embedImages(body).length > 0) return true
  if (bodyLines(body).some(({ format }) => format.header)) return true
  const text = plainText(body)
  return text.length > mostLetters || text.split('\n').length > mostLines
}
