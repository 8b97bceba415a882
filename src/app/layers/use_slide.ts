import { type RefObject, useEffect, useLayoutEffect, useState } from 'react'
import { clamp } from '#common/numbers/clamp.ts'
import { type DrawnLayer, layers } from './layers.ts'
import { completesAfterRelease, type MovingPart, type Pace, Slide, shadow } from './slide.ts'
import { trackDrag } from './track_drag.ts'

interface Movement {
  /** Made once; the elements are looked up whenever a movement begins. */
  readonly parts: () => readonly MovingPart[]
  readonly arrives: Pace
  readonly leaves: Pace
  /** Takes over where it does not arrive by itself. */
  readonly draw?: ((slide: Slide) => void) | undefined
}

export interface LayerState {
  readonly layer: DrawnLayer
  readonly isFirst: boolean
  /** The uppermost open layer, the only one that can be used. */
  readonly isTop: boolean
  readonly isLeaving: boolean
  readonly onGone: (layer: DrawnLayer) => void
}

/** Brings a layer in when it is drawn first, and out when it has closed. */
export function useSlide({ layer, isFirst, isLeaving, onGone }: LayerState, movement: Movement): Slide {
  const [{ arrives, leaves, draw }] = useState(movement)
  const [slide] = useState(() => new Slide(movement.parts))
  useLayoutEffect(() => {
    if (isFirst) return
    slide.stand(0)
    if (draw) draw(slide)
    else void slide.glide(1, arrives)
  }, [slide, isFirst, arrives, draw])
  useLayoutEffect(() => {
    if (isLeaving) void slide.glide(0, leaves).then((isGone) => isGone && onGone(layer))
  }, [slide, isLeaving, leaves, layer, onGone])
  return slide
}

interface DragAway {
  readonly layer: DrawnLayer
  readonly surface: RefObject<HTMLElement | null>
  /** Where a finger may begin as well. */
  readonly beside?: RefObject<HTMLElement | null> | undefined
  readonly slide: Slide
  /** Left out, it can't be drawn away. */
  readonly way: 'right' | 'left' | 'down' | 'up' | undefined
  readonly isEnabled: boolean
  /** Only a finger that comes down this near to the left edge drags. */
  readonly edge?: number
  /** Back to its place, when it was not dragged far enough. */
  readonly returns: Pace
}

/** A layer that asks somebody before it closes goes back to its place meanwhile. */
const patience = 40

/** Lets a finger draw the uppermost layer away. */
export function useDragAway(drag: DragAway): void {
  const { layer, surface, beside, slide, way, isEnabled, edge, returns } = drag
  useEffect(() => {
    const element = surface.current
    if (!element || !way || !isEnabled) return
    const size = () =>
      (way === 'right' || way === 'left' ? element.offsetWidth : element.offsetHeight) + shadow
    const follow = (place: HTMLElement) =>
      trackDrag(place, {
        way,
        isForFingersOnly: edge !== undefined || place !== element,
        mayBegin: ({ x }) => edge === undefined || x - element.getBoundingClientRect().left <= edge,
        onMove: (distance) => slide.stand(1 - clamp(distance / size(), 0, 1)),
        onEnd: async (distance, speed) => {
          // Something else may have closed it under the finger.
          if (!layers.layers.value.includes(layer)) return
          slide.speed = Math.abs(speed) / size()
          const goBack = () => void slide.glide(1, returns)
          if (!completesAfterRelease(distance / size(), speed)) return goBack()
          const asking = setTimeout(goBack, patience)
          const isGone = await layers.maybePop()
          clearTimeout(asking)
          if (!isGone) goBack()
        },
      })
    const stops = [element, beside?.current].map((place) => place && follow(place))
    return () => {
      for (const stop of stops) stop?.()
    }
  }, [layer, surface, beside, slide, way, isEnabled, edge, returns])
}
