import { media } from '#app/bridge/media.ts'

/** A whole picture, also what is cut off it, and the part that is seen, measured from the picture's corner. */
export interface ImageBounds {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly innerRect: { readonly x: number; readonly y: number; readonly w: number; readonly h: number }
}

type Box = Pick<DOMRect, 'x' | 'y' | 'width' | 'height'>

/** The picture of that path, wherever it can be seen on the page below. */
export function findThumbnail(path: string, above: Element): HTMLImageElement | undefined {
  return [...document.images].find(
    (picture) => !above.contains(picture) && media.isOf(picture.src, path) && isInSight(picture),
  )
}

/** Where it stands in the room in which it is to be opened. */
export function boundsOf(picture: HTMLImageElement, room: Element): ImageBounds {
  const { objectFit, objectPosition } = getComputedStyle(picture)
  const { x, y, width, height } = picture.getBoundingClientRect()
  const from = room.getBoundingClientRect()
  const box = { x: x - from.x, y: y - from.y, width, height }
  return boundsWithin(box, picture.naturalWidth / picture.naturalHeight, objectFit, objectPosition)
}

export function boundsWithin(box: Box, ratio: number, fit: string, position: string): ImageBounds {
  const isWhole = fit === 'contain' || fit === 'scale-down'
  const w = (isWhole ? Math.min : Math.max)(box.width, box.height * ratio)
  const h = w / ratio
  const [left = 0.5, top = 0.5] = position.split(' ').map((share) => Number.parseFloat(share) / 100)
  const x = box.x + (box.width - w) * left
  const y = box.y + (box.height - h) * top
  const seen = { x: Math.max(x, box.x), y: Math.max(y, box.y) }
  const innerRect = {
    x: x - seen.x,
    y: y - seen.y,
    w: Math.min(w, box.width),
    h: Math.min(h, box.height),
  }
  return { x, y, w, innerRect }
}

/** Whether a picture is neither scrolled away nor on a page that is covered. */
function isInSight(picture: HTMLImageElement): boolean {
  if (!picture.complete || picture.naturalWidth === 0) return false
  if (!picture.checkVisibility({ visibilityProperty: true })) return false
  const { x, y, width, height } = picture.getBoundingClientRect()
  const middle = { x: x + width / 2, y: y + height / 2 }
  for (let around = picture.parentElement; around; around = around.parentElement) {
    if (getComputedStyle(around).overflow === 'visible') continue
    const { left, top, right, bottom } = around.getBoundingClientRect()
    if (middle.x < left || middle.x > right || middle.y < top || middle.y > bottom) return false
  }
  return true
}
