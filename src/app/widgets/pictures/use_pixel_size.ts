import { createContext, type RefCallback, useCallback, useContext, useState } from 'react'
import { roundUpThumbnailSize } from '#common/pictures/round_up_thumbnail_size.ts'

export interface PixelSize {
  readonly width: number
  readonly height: number
}

interface ElementSize extends PixelSize {
  /** Width divided by height of the element itself, without the rounding of the other two. */
  readonly ratio: number
}

/** Minimum number of device pixels per point. A page that is captured as a picture needs more than the screen has. */
export const MinPixelRatio = createContext(1)

/**
 * Returns the size of an element in device pixels, rounded up to a size that thumbnails have, and a ref for the element. The
 * size is undefined until the element has a layout. See `MinPixelRatio`.
 */
export function usePixelSize(ownMinRatio?: number): [ElementSize | undefined, RefCallback<HTMLElement>] {
  const minRatio = Math.max(useContext(MinPixelRatio), ownMinRatio ?? 1)
  const [size, setSize] = useState<ElementSize>()
  const measure = useCallback(
    (view: HTMLElement | null) => {
      if (!view) return
      const read = () => {
        const pixelRatio = Math.max(minRatio, window.devicePixelRatio)
        const pixels = (points: number) => points && roundUpThumbnailSize(points * pixelRatio)
        const [width, height] = [pixels(view.clientWidth), pixels(view.clientHeight)]
        const ratio = view.clientWidth / view.clientHeight
        setSize((old) => {
          if (width === 0) return old
          // When an element shrinks, the picture that it has is still sharp enough.
          if (!old || old.width < width || old.height < height) return { width, height, ratio }
          return old.ratio === ratio ? old : { ...old, ratio }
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
