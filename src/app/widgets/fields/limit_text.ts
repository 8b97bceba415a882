import { graphemesOf } from '#common/text/graphemes_of.ts'

interface FieldText {
  readonly value: string
  /** Position of the text cursor, which is just after the typed text. */
  readonly caret: number
}

/**
 * Removes what the user has typed beyond the limit, and keeps the text that was there before. It counts visible characters: a
 * family emoji is one.
 */
export function limitText({ value, caret }: FieldText, limit: number): FieldText {
  let excess = graphemesOf(value).length - limit
  if (excess <= 0) return { value, caret }
  const typed = graphemesOf(value.slice(0, caret))
  while (excess-- > 0) typed.pop()
  const kept = typed.join('')
  return { value: kept + value.slice(caret), caret: kept.length }
}

/** Limits the length of a text field. Call it on every input, and when an input method has finished a word. */
export function enforceMaxLength(event: FieldEvent, limit: number): void {
  applyCorrection(event, (typed) => limitText(typed, limit))
}

/** Keeps the text of a field on one line: pasted line breaks become spaces. */
export function enforceSingleLine(event: FieldEvent): void {
  const joinLines = (text: string) => text.replace(/(?<!\s)\s*[\r\n]\s*/g, ' ')
  applyCorrection(event, ({ value, caret }) => ({
    value: joinLines(value),
    caret: joinLines(value.slice(0, caret)).length,
  }))
}

interface FieldEvent {
  readonly currentTarget: HTMLInputElement | HTMLTextAreaElement
  readonly nativeEvent: Event
}

/**
 * Applies a correction to the text of a field. While an input method is still composing a word, the text isn't final and stays
 * as it is.
 */
function applyCorrection(
  { currentTarget: field, nativeEvent }: FieldEvent,
  correct: (typed: FieldText) => FieldText,
): void {
  if (nativeEvent instanceof InputEvent && nativeEvent.isComposing) return
  const { value, caret } = correct({ value: field.value, caret: field.selectionEnd ?? field.value.length })
  if (value === field.value) return
  field.value = value
  field.setSelectionRange(caret, caret)
}
