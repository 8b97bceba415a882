import { createContext, type RefCallback, useCallback, useContext, useState } from 'react'
import { thumbnailSize } from '#common/pictures/thumbnail_size.ts'

export interface PixelSize {
  readonly width: number
  readonly height: number
}

/** Minimum number of device pixels per point. A page that is captured as a picture needs more than the screen has. */
export const MinPixelRatio = createContext(1)

/**
 * Returns the size of an element in device pixels, rounded up to a size that thumbnails have, and a ref for the element. The
 * size is undefined until the element has a layout. See `MinPixelRatio`.
 */
export function usePixelSize(ownMinRatio?: number): [PixelSize | undefined, RefCallback<HTMLElement>] {
  const minRatio = Math.max(useContext(MinPixelRatio), ownMinRatio ?? 1)
  const [size, setSize] = useState<PixelSize>()
  const measure = useCallback(
    (view: HTMLElement | null) => {
      if (!view) return
      const read = () => {
        const ratio = Math.max(minRatio, window.devicePixelRatio)
        const pixels = (points: number) => points && thumbnailSize(points * ratio)
        const [width, height] = [pixels(view.clientWidth), pixels(view.clientHeight)]
        // When an element shrinks, the picture that it has is still sharp enough.
        setSize((old) => {
          if (width === 0 || (old && old.width >= width && old.height >= height)) return old
          return { width, height }
        })
      }
      read()
      const observer = new ResizeObserver(read)
      observer.observe(view)
      return () => observer.disconnect()
    },
    [minRatio],
  )
  return [size, measure]
}
