import { type UIEvent, useEffect, useRef, useState } from 'react'

/** So close to its end a list counts as read. */
const nearEnd = 20

/**
 * Whether somebody scrolls on through a list: then what floats over it is in the way. Who did something else meanwhile
 * may find a list too short to scroll back, and reads on no more.
 */
export function useReadingOn(doesElse: boolean) {
  const [readsOn, setReadsOn] = useState(false)
  useEffect(() => (doesElse ? () => setReadsOn(false) : undefined), [doesElse])
  const last = useRef(0)
  const onScroll = ({ target }: UIEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = target as Element
    const way = scrollTop - last.current
    last.current = scrollTop
    const isAtEnd = scrollTop + nearEnd >= scrollHeight - clientHeight
    if (way < 0 || isAtEnd) setReadsOn(false)
    else if (way > 0) setReadsOn(true)
  }
  return { readsOn, onScroll }
}
