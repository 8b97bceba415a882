import { type RefObject, useEffect } from 'react'
import { DrawerDrag } from './drawer_drag.ts'
import { trackDrag } from './track_drag.ts'

interface EdgeSwipe {
  readonly surface: RefObject<HTMLElement | null>
  readonly side: 'left' | 'right'
  readonly isEnabled: boolean
  /** Opens the drawer, which then follows the finger's `gesture`. */
  readonly open: (gesture: DrawerDrag) => unknown
}

/** A swipe that opens a drawer must begin near the page's edge, within this share of the page's width. */
const edgeShare = 0.3

/** Lets the user open a drawer by a swipe from the left or right side of the page. */
export function useSwipeToOpenDrawer({ surface, side, isEnabled, open }: EdgeSwipe): void {
  useEffect(() => {
    const element = surface.current
    if (!element || !isEnabled) return
    let gesture: DrawerDrag | undefined
    return trackDrag(element, {
      way: side === 'left' ? 'right' : 'left',
      isForFingersOnly: true,
      mayBegin({ x }) {
        const { left, right, width } = element.getBoundingClientRect()
        return (side === 'left' ? x - left : right - x) <= width * edgeShare
      },
      onMove(distance) {
        if (!gesture) {
          gesture = new DrawerDrag()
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
