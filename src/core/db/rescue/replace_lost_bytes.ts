import { tryParseJson } from '#common/records/json_members.ts'

/** No text of a person holds them: a lost sector reads as zeros, and a letter that was cut in two as the last of these. */
const holes = /\\?[\0-\b\ufffd]+/g

const hole = '\ufffd'

/** A text with one sign for each part of it that is lost. An entry's body that breaks off there ends there. */
export function replaceLostBytes(text: string): string {
  const marked = text.replace(holes, hole)
  if (marked === text) return text
  if (marked === hole) return ''
  const ended = `${marked}\\n"}]`
  return tryParseJson(marked) === undefined && tryParseJson(ended) !== undefined ? ended : marked
}
