import { mediaUrls } from '#app/bridge/media_urls.ts'

/**
 * Bounds of a whole picture, including the parts that are cut off on the page, in PhotoSwipe's format. `innerRect` has the size
 * of the visible part. Its x and y say where the picture begins relative to that part, so they are 0 or negative.
 */
interface ImageBounds {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly innerRect: { readonly x: number; readonly y: number; readonly w: number; readonly h: number }
}

type Box = Pick<DOMRect, 'x' | 'y' | 'width' | 'height'>

/**
 * Returns a visible picture on the page that shows the file `path`. Pictures inside of the element `above`, such as the
 * gallery, are ignored.
 */
export function findThumbnail(path: string, above: Element): HTMLImageElement | undefined {
  return [...document.images].find(
    (picture) => !above.contains(picture) && mediaUrls.isUrlOf(picture.src, path) && isVisible(picture),
  )
}

/** Returns the picture's bounds relative to `room`, the element in which the gallery opens. */
export function imageBoundsOf(picture: HTMLImageElement, room: Element): ImageBounds {
  const { objectFit, objectPosition } = getComputedStyle(picture)
  const { x, y, width, height } = picture.getBoundingClientRect()
  const from = room.getBoundingClientRect()
  const box = { x: x - from.x, y: y - from.y, width, height }
  return imageBoundsInBox(box, picture.naturalWidth / picture.naturalHeight, objectFit, objectPosition)
}

export function imageBoundsInBox(box: Box, ratio: number, fit: string, position: string): ImageBounds {
  const isContained = fit === 'contain' || fit === 'scale-down'
  const w = (isContained ? Math.min : Math.max)(box.width, box.height * ratio)
  const h = w / ratio
  const [left = 0.5, top = 0.5] = position.split(' ').map((share) => Number.parseFloat(share) / 100)
  const x = box.x + (box.width - w) * left
  const y = box.y + (box.height - h) * top
  const visible = { x: Math.max(x, box.x), y: Math.max(y, box.y) }
  const innerRect = {
    x: x - visible.x,
    y: y - visible.y,
    w: Math.min(w, box.width),
    h: Math.min(h, box.height),
  }
  return { x, y, w, innerRect }
}

/** Whether the picture is loaded and neither scrolled away nor on a covered page. */
function isVisible(picture: HTMLImageElement): boolean {
  if (!picture.complete || picture.naturalWidth === 0) return false
  if (!picture.checkVisibility({ visibilityProperty: true })) return false
  const { x, y, width, height } = picture.getBoundingClientRect()
  const center = { x: x + width / 2, y: y + height / 2 }
  for (let ancestor = picture.parentElement; ancestor; ancestor = ancestor.parentElement) {
    if (getComputedStyle(ancestor).overflow === 'visible') continue
    const { left, top, right, bottom } = ancestor.getBoundingClientRect()
    if (center.x < left || center.x > right || center.y < top || center.y > bottom) return false
  }
  return true
}
