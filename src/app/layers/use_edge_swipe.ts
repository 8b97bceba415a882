import { type RefObject, useEffect } from 'react'
import { DrawInGesture } from './draw_in_gesture.ts'
import { trackDrag } from './track_drag.ts'

interface DrawIn {
  readonly surface: RefObject<HTMLElement | null>
  readonly side: 'left' | 'right'
  readonly isEnabled: boolean
  /** Opens what the finger draws. */
  readonly open: (hand: DrawInGesture) => unknown
}

/** How much of the page's width a finger may come from. */
const edge = 0.3

/** Lets a finger that comes from a side of the page draw in what lies behind it. */
export function useEdgeSwipe({ surface, side, isEnabled, open }: DrawIn): void {
  useEffect(() => {
    const element = surface.current
    if (!element || !isEnabled) return
    let hand: DrawInGesture | undefined
    return trackDrag(element, {
      way: side === 'left' ? 'right' : 'left',
      isForFingersOnly: true,
      mayBegin({ x }) {
        const { left, right, width } = element.getBoundingClientRect()
        return (side === 'left' ? x - left : right - x) <= width * edge
      },
      onMove(distance) {
        if (!hand) {
          hand = new DrawInGesture()
          open(hand)
        }
        hand.move(distance)
      },
      onEnd(_, speed) {
        hand?.letGo(speed)
        hand = undefined
      },
    })
  }, [surface, side, isEnabled, open])
}
