import { createContext, type RefCallback, useCallback, useContext, useState } from 'react'
import { roundUpThumbnailSize } from '#common/pictures/round_up_thumbnail_size.ts'

export interface PixelSize {
  readonly width: number
  readonly height: number
}

interface ElementSize extends PixelSize {
  /** Width of the element divided by its height, before both were rounded. */
  readonly ratio: number
}

/** Minimum number of image pixels per CSS pixel. A page that is captured as a picture needs more than the screen has. */
export const MinPixelRatio = createContext(1)

/**
 * Returns the size of an element in device pixels, rounded up to one of the sizes of thumbnails, and a ref for the element. The
 * size is undefined until the element has a layout. `MinPixelRatio` can make it larger.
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
          // When an element shrinks, its size in pixels stays, because the picture that was already loaded is sharp enough.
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
