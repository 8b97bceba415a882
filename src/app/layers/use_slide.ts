import { type RefObject, useEffect, useLayoutEffect, useState } from 'react'
import { clamp } from '#common/numbers/clamp.ts'
import { type DrawnLayer, layers } from './layers.ts'
import { type AnimationTiming, completesAfterRelease, type MovingPart, Slide, shadowWidth } from './slide.ts'
import { trackDrag } from './track_drag.ts'

interface Movement {
  /** Returns the elements that move when the page or panel opens or closes. Only the function of the first render is used. */
  readonly parts: () => readonly MovingPart[]
  readonly arrives: AnimationTiming
  readonly leaves: AnimationTiming
  /** Replaces the animation with which a page or panel opens, for example while a finger drags it in. */
  readonly moveIn?: ((slide: Slide) => void) | undefined
}

export interface LayerState {
  readonly layer: DrawnLayer
  readonly isFirst: boolean
  /**
   * Whether the user can use this page or dialog: nothing is open above it, or only a menu, bar or panel that leaves it usable.
   */
  readonly isTop: boolean
  readonly isLeaving: boolean
  readonly onGone: (layer: DrawnLayer) => void
}

/** Animates a page or dialog when it opens and when it closes. */
export function useSlide({ layer, isFirst, isLeaving, onGone }: LayerState, movement: Movement): Slide {
  const [{ arrives, leaves, moveIn }] = useState(movement)
  const [slide] = useState(() => new Slide(movement.parts))
  useLayoutEffect(() => {
    if (isFirst) return
    slide.jumpTo(0)
    if (moveIn) moveIn(slide)
    else void slide.animateTo(1, arrives)
  }, [slide, isFirst, arrives, moveIn])
  useLayoutEffect(() => {
    if (isLeaving) void slide.animateTo(0, leaves).then((isDone) => isDone && onGone(layer))
  }, [slide, isLeaving, leaves, layer, onGone])
  return slide
}

interface DragAway {
  readonly layer: DrawnLayer
  readonly surface: RefObject<HTMLElement | null>
  /** A second element on which a finger may begin to drag the panel away. */
  readonly beside?: RefObject<HTMLElement | null> | undefined
  readonly slide: Slide
  /** Direction in which a finger can drag the page or panel away. Undefined: it can't be dragged. */
  readonly way: 'right' | 'left' | 'down' | 'up' | undefined
  readonly isEnabled: boolean
  /** Width in px of the strip at the left edge of the page where the drag must begin. Undefined: it can begin anywhere. */
  readonly edge?: number
  /** Timing of the animation that moves a page or panel back if it wasn't dragged far enough. */
  readonly returns: AnimationTiming
}

/**
 * Time in ms to wait for the answer whether a dragged page or panel may close. If it takes longer, for example because the user
 * is asked, the page or panel moves back into place meanwhile.
 */
const maxGuardTime = 40

/** Lets a finger drag the top page or panel away, which closes it. */
export function useDragAway(drag: DragAway): void {
  const { layer, surface, beside, slide, way, isEnabled, edge, returns } = drag
  useEffect(() => {
    const element = surface.current
    if (!element || !way || !isEnabled) return
    const size = () =>
      (way === 'right' || way === 'left' ? element.offsetWidth : element.offsetHeight) + shadowWidth
    const trackOn = (place: HTMLElement) =>
      trackDrag(place, {
        way,
        isForFingersOnly: edge !== undefined || place !== element,
        mayBegin: ({ x }) => edge === undefined || x - element.getBoundingClientRect().left <= edge,
        onMove: (distance) => slide.jumpTo(1 - clamp(distance / size(), 0, 1)),
        onEnd: async (distance, speed) => {
          // The page or panel may have been closed in another way during the drag.
          if (!layers.layers.value.includes(layer)) return
          slide.speed = Math.abs(speed) / size()
          const goBack = () => void slide.animateTo(1, returns)
          if (!completesAfterRelease(distance / size(), speed)) return goBack()
          const returnTimer = setTimeout(goBack, maxGuardTime)
          const isClosed = await layers.maybePop()
          clearTimeout(returnTimer)
          if (!isClosed) goBack()
        },
      })
    const stops = [element, beside?.current].map((place) => place && trackOn(place))
    return () => {
      for (const stop of stops) stop?.()
    }
  }, [layer, surface, beside, slide, way, isEnabled, edge, returns])
}
