import { type UIEvent, useEffect, useRef, useState } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'

/** So close to its end a list counts as read. */
const nearEnd = 20

/** Until the list stands still that has gone to an entry by itself. */
const settling = 500

/**
 * Whether somebody scrolls on through a list: then what floats over it is in the way. Who did something else meanwhile
 * or has gone to another list may find one too short to scroll back, and reads on no more.
 */
export function useReadingOn(doesElse: boolean) {
  const [readsOn, setReadsOn] = useState(false)
  const list = useWatch(homeDiaryListProvider, ({ wanted }) => JSON.stringify(wanted))
  const sought = useWatch(homeDiaryListProvider, ({ sought }) => sought)
  const last = useRef(0)
  const settled = useRef(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: when an entry is sought, and when it is found
  useEffect(() => {
    settled.current = performance.now() + settling
  }, [sought])
  // biome-ignore lint/correctness/useExhaustiveDependencies: when one of them changes
  useEffect(() => {
    last.current = 0
    setReadsOn(false)
  }, [doesElse, list])
  const onScroll = ({ target }: UIEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = target as Element
    const way = scrollTop - last.current
    last.current = scrollTop
    if (performance.now() < settled.current) return
    const isAtEnd = scrollTop + nearEnd >= scrollHeight - clientHeight
    if (way < 0 || isAtEnd) setReadsOn(false)
    else if (way > 0) setReadsOn(true)
  }
  return { readsOn, onScroll }
}
