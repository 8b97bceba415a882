const characters = new Intl.Segmenter()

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
  const count = (text: string) => Array.from(characters.segment(text)).length
  let excess = count(value) - limit
  if (excess <= 0) return { value, caret }
  const typed = Array.from(characters.segment(value.slice(0, caret)), ({ segment }) => segment)
  while (excess-- > 0) typed.pop()
  const kept = typed.join('')
  return { value: kept + value.slice(caret), caret: kept.length }
}

/** Holds a field to its limit. While an input method still looks for the word, nothing in it is final. */
export function holdToLimit(
  event: { readonly currentTarget: HTMLInputElement; readonly nativeEvent: Event },
  limit: number,
) {
  const field = event.currentTarget
  if (event.nativeEvent instanceof InputEvent && event.nativeEvent.isComposing) return
  const { value, caret } = limitText(
    { value: field.value, caret: field.selectionEnd ?? field.value.length },
    limit,
  )
  if (value === field.value) return
  field.value = value
  field.setSelectionRange(caret, caret)
}
