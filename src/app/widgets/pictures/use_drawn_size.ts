import { type RefCallback, useCallback, useState } from 'react'
import { stillSize } from '#common/pictures/still_size.ts'

export interface DrawnSize {
  readonly width: number
  readonly height: number
}

/**
 * The size of a view in device pixels, rounded up to those of stills; nothing while it isn't laid out. A point has at
 * least `fewest` pixels.
 */
export function useDrawnSize(fewest = 1): [DrawnSize | undefined, RefCallback<HTMLElement>] {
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
