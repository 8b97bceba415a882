import { createContext, type RefCallback, useCallback, useContext, useState } from 'react'
import { thumbnailSize } from '#common/pictures/thumbnail_size.ts'

export interface PixelSize {
  readonly width: number
  readonly height: number
}

/** So many device pixels a point has at least: what becomes a picture has more than the screen. */
export const MinPixelRatio = createContext(1)

/**
 * The size of a view in device pixels, rounded up to those of stills; nothing while it isn't laid out. See
 * `MinPixelRatio`.
 */
export function usePixelSize(ownFewest?: number): [PixelSize | undefined, RefCallback<HTMLElement>] {
  const fewest = Math.max(useContext(MinPixelRatio), ownFewest ?? 1)
  const [size, setSize] = useState<PixelSize>()
  const measure = useCallback(
    (view: HTMLElement | null) => {
      if (!view) return
      const read = () => {
        const ratio = Math.max(fewest, window.devicePixelRatio)
        const pixels = (points: number) => points && thumbnailSize(points * ratio)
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
