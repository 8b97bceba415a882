import { type RefObject, useEffect } from 'react'
import { DrawerOpenGesture } from './drawer_open_gesture.ts'
import { trackDrag } from './track_drag.ts'

interface EdgeSwipe {
  readonly surface: RefObject<HTMLElement | null>
  readonly side: 'left' | 'right'
  readonly isEnabled: boolean
  /** Opens the layer that the finger drags in. */
  readonly open: (gesture: DrawerOpenGesture) => unknown
}

/** Share of the page's width, from its side, in which a swipe may begin. */
const edgeShare = 0.3

/** Lets a finger drag in a drawer from a side of the page. */
export function useSwipeToOpenDrawer({ surface, side, isEnabled, open }: EdgeSwipe): void {
  useEffect(() => {
    const element = surface.current
    if (!element || !isEnabled) return
    let gesture: DrawerOpenGesture | undefined
    return trackDrag(element, {
      way: side === 'left' ? 'right' : 'left',
      isForFingersOnly: true,
      mayBegin({ x }) {
        const { left, right, width } = element.getBoundingClientRect()
        return (side === 'left' ? x - left : right - x) <= width * edgeShare
      },
      onMove(distance) {
        if (!gesture) {
          gesture = new DrawerOpenGesture()
          open(gesture)
        }
        gesture.move(distance)
      },
      onEnd(_, speed) {
        gesture?.release(speed)
        gesture = undefined
      },
    })
  }, [surface, side, isEnabled, open])
}
