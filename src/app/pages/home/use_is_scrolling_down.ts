import { type UIEvent, useEffect, useRef, useState } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'

/** If the end of a list is at most this many points away, the user has read to the end. */
const endTolerance = 20

/** Maximum time in ms between two scroll events that belong to the same movement. It is long enough for slow phones. */
const maxEventGap = 300

/**
 * Whether the user is scrolling down, so that floating buttons should be hidden. They come back when the user scrolls up,
 * reaches the end, begins to select entries or opens another list, which may be too short to scroll. Scrolling by the app
 * itself is ignored, for example to a new entry.
 */
export function useIsScrollingDown(isBusy: boolean) {
  const [isScrollingDown, setScrollingDown] = useState(false)
  const list = useWatch(homeDiaryListProvider, ({ query }) => JSON.stringify(query))
  const last = useRef(0)
  const lastInputAt = useRef(Number.NEGATIVE_INFINITY)
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when one of them changes
  useEffect(() => {
    last.current = 0
    setScrollingDown(false)
  }, [isBusy, list])
  const noteInput = () => {
    lastInputAt.current = performance.now()
  }
  const onScroll = ({ target }: UIEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = target as Element
    const distance = scrollTop - last.current
    last.current = scrollTop
    const isAtEnd = scrollTop + endTolerance >= scrollHeight - clientHeight
    // Must also run without input: after an entry was deleted, the rest of the list may be too short to scroll up.
    if (isAtEnd || scrollTop <= 0) setScrollingDown(false)
    if (performance.now() - lastInputAt.current > maxEventGap) return
    // After a flick the list scrolls on without a touch, so each scroll event counts as input, too.
    noteInput()
    if (!isAtEnd && distance !== 0) setScrollingDown(distance > 0)
  }
  const inputListeners = {
    onTouchMoveCapture: noteInput,
    onWheelCapture: noteInput,
    onKeyDownCapture: noteInput,
  }
  return { isScrollingDown, onScroll, inputListeners }
}
