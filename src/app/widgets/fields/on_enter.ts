import type { KeyboardEvent } from 'react'

/**
 * `keyCode` of a key press that an input method has handled. In Safari it is the only sign of this, because the composition
 * ends just before the event.
 */
const handledKeyCode = 229

/**
 * Returns a handler for `onKeyDown` that calls `run` when the user presses Enter. It ignores an Enter that only confirms a word
 * in an input method.
 */
export const onEnter =
  <Field extends Element>(run: (event: KeyboardEvent<Field>) => void) =>
  (event: KeyboardEvent<Field>): void => {
    const isHandled = event.nativeEvent.isComposing || event.keyCode === handledKeyCode
    if (event.key === 'Enter' && !isHandled) run(event)
  }
