import { type UIEvent, useEffect, useRef, useState } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'

/** So close to its end a list counts as read. */
const nearEnd = 20

/** The steps of one movement follow each other faster, in milliseconds, also on a slow phone. */
const longestStep = 300

/**
 * Whether somebody scrolls on through a list: then what floats over it is in the way. It ends when they do
 * something else or go to another list, which may be too short to scroll back. The list also moves by itself, to an entry
 * that was just written or to make room above what one reads: that counts for nothing.
 */
export function useIsScrolling(doesElse: boolean) {
  const [readsOn, setReadsOn] = useState(false)
  const list = useWatch(homeDiaryListProvider, ({ wanted }) => JSON.stringify(wanted))
  const last = useRef(0)
  const moved = useRef(Number.NEGATIVE_INFINITY)
  // biome-ignore lint/correctness/useExhaustiveDependencies: when one of them changes
  useEffect(() => {
    last.current = 0
    setReadsOn(false)
  }, [doesElse, list])
  const noteHand = () => {
    moved.current = performance.now()
  }
  const onScroll = ({ target }: UIEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = target as Element
    const way = scrollTop - last.current
    last.current = scrollTop
    if (performance.now() - moved.current > longestStep) return
    // A flick goes on without the finger.
    noteHand()
    const isAtEnd = scrollTop + nearEnd >= scrollHeight - clientHeight
    if (way < 0 || isAtEnd) setReadsOn(false)
    else if (way > 0) setReadsOn(true)
  }
  const hands = { onTouchMoveCapture: noteHand, onWheelCapture: noteHand, onKeyDownCapture: noteHand }
  return { readsOn, onScroll, hands }
}
