import type { KeyboardEvent } from 'react'

/** The code of a key that an input method took. Safari says it only by this: there the choice has ended a moment before. */
const taken = 229

/** `onKeyDown={onEnter(submit)}`. The key also ends the choice of a Chinese word, and means nothing else then. */
export const onEnter =
  <Field extends Element>(run: (event: KeyboardEvent<Field>) => void) =>
  (event: KeyboardEvent<Field>): void => {
    const isTaken = event.nativeEvent.isComposing || event.keyCode === taken
    if (event.key === 'Enter' && !isTaken) run(event)
  }
