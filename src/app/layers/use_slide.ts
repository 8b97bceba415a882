import { type RefObject, useEffect, useLayoutEffect, useState } from 'react'
import { clamp } from '#common/numbers/clamp.ts'
import { type DrawnLayer, layers } from './layers.ts'
import { type AnimationTiming, completesAfterRelease, type MovingPart, Slide, shadowWidth } from './slide.ts'
import { trackDrag } from './track_drag.ts'

interface Movement {
  /** Called at the start of each movement, to find the elements. Only the function of the first render is used. */
  readonly parts: () => readonly MovingPart[]
  readonly arrives: AnimationTiming
  readonly leaves: AnimationTiming
  /** Moves the layer in instead of the usual animation. */
  readonly moveIn?: ((slide: Slide) => void) | undefined
}

export interface LayerState {
  readonly layer: DrawnLayer
  readonly isFirst: boolean
  /** Whether the layer can be used: it is the top one, or only has a non-modal layer above it. */
  readonly isTop: boolean
  readonly isLeaving: boolean
  readonly onGone: (layer: DrawnLayer) => void
}

/** Moves a layer in when it is first rendered, and out when it has closed. */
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
  /** A second element on which the drag may begin. */
  readonly beside?: RefObject<HTMLElement | null> | undefined
  readonly slide: Slide
  /** Direction of the drag. Undefined: the layer can't be dragged. */
  readonly way: 'right' | 'left' | 'down' | 'up' | undefined
  readonly isEnabled: boolean
  /** Width in px of the strip at the left edge where the drag must begin. */
  readonly edge?: number
  /** Speed of the way back, if the layer wasn't dragged far enough. */
  readonly returns: AnimationTiming
}

/**
 * Time in ms that a guard may take. If it takes longer, for example because it asks the user, the layer moves back into place
 * meanwhile.
 */
const maxGuardTime = 40

/** Lets a finger drag the top layer away. */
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
          // Something else may have closed the layer during the drag.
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
