import { graphemesOf } from '#common/text/graphemes_of.ts'

interface Typed {
  readonly value: string
  /** Where the caret stands: behind what was typed last. */
  readonly caret: number
}

/**
 * Takes back what was typed beyond the limit, and leaves alone what stood there before. It counts characters as
 * people do: a family of emoji is one.
 */
export function limitText({ value, caret }: Typed, limit: number): Typed {
  let excess = graphemesOf(value).length - limit
  if (excess <= 0) return { value, caret }
  const typed = graphemesOf(value.slice(0, caret))
  while (excess-- > 0) typed.pop()
  const kept = typed.join('')
  return { value: kept + value.slice(caret), caret: kept.length }
}

/** Holds a field to its limit. */
export function enforceMaxLength(event: Typing, limit: number): void {
  correct(event, (typed) => limitText(typed, limit))
}

/** Keeps a name on one line: a line break that was pasted becomes a blank. */
export function enforceSingleLine(event: Typing): void {
  const onOneLine = (text: string) => text.replace(/(?<!\s)\s*[\r\n]\s*/g, ' ')
  correct(event, ({ value, caret }) => ({
    value: onOneLine(value),
    caret: onOneLine(value.slice(0, caret)).length,
  }))
}

interface Typing {
  readonly currentTarget: HTMLInputElement | HTMLTextAreaElement
  readonly nativeEvent: Event
}

/** While an input method still looks for the word, nothing in the field is final. */
function correct({ currentTarget: field, nativeEvent }: Typing, mend: (typed: Typed) => Typed): void {
  if (nativeEvent instanceof InputEvent && nativeEvent.isComposing) return
  const { value, caret } = mend({ value: field.value, caret: field.selectionEnd ?? field.value.length })
  if (value === field.value) return
  field.value = value
  field.setSelectionRange(caret, caret)
}
