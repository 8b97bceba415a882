import type { KeyboardEvent } from 'react'

/** `onKeyDown={onEnter(submit)}`. The key also ends the choice of a Chinese word, and means nothing else then. */
export const onEnter =
  <Field extends Element>(run: (event: KeyboardEvent<Field>) => void) =>
  (event: KeyboardEvent<Field>): void => {
    if (event.key === 'Enter' && !event.nativeEvent.isComposing) run(event)
  }
