import { createContext, type RefCallback, useCallback, useContext, useState } from 'react'
import { stillSize } from '#common/pictures/still_size.ts'

export interface DrawnSize {
  readonly width: number
  readonly height: number
}

/** So many device pixels a point has at least: what becomes a picture has more than the screen. */
export const FewestPixels = createContext(1)

/**
 * The size of a view in device pixels, rounded up to those of stills; nothing while it isn't laid out. See
 * `FewestPixels`.
 */
export function useDrawnSize(ownFewest?: number): [DrawnSize | undefined, RefCallback<HTMLElement>] {
  const fewest = Math.max(useContext(FewestPixels), ownFewest ?? 1)
  const [size, setSize] = useState<DrawnSize>()
  const measure = useCallback(
    (view: HTMLElement | null) => {
      if (!view) return
      const read = () => {
        const ratio = Math.max(fewest, window.devicePixelRatio)
        const pixels = (points: number) => points && stillSize(points * ratio)
        const [width, height] = [pixels(view.clientWidth), pixels(view.clientHeight)]
        // A view that shrinks has a picture that is sharp enough.
        setSize((known) => {
          if (width === 0 || (known && known.width >= width && known.height >= height)) return known
          return { width, height }
        })
      }
      read()
      const observer = new ResizeObserver(read)
      observer.observe(view)
      return () => observer.disconnect()
    },
    [fewest],
  )
  return [size, measure]
}
