import { thumbnailOf } from './decode_thumbnails.ts'

/** Opacity of the bars that replace words in the small picture of a card. Letters cover about half of a bar. */
const textOpacity = 0.5

export interface CardPicture {
  readonly pixels: ImageData
  /** Place of the picture on the screen. */
  readonly bounds: DOMRect
  /** Position of the card's top edge on the screen. If it has changed, another part of the card is visible. */
  readonly cardTop: number
}

/**
 * Returns a small picture of an element's visible part, with one pixel for each `grain` px. It is drawn from the page's layout,
 * because the browser's own way to get a picture of an element takes longer than the whole effect. Words become bars. Photos
 * and icons are drawn as they are.
 */
export function rasterizeCard(element: HTMLElement, grain: number): CardPicture {
  const { x, top, bottom, width } = element.getBoundingClientRect()
  const y = Math.max(top, 0)
  const bounds = new DOMRect(x, y, width, Math.min(bottom, innerHeight) - y)
  const canvas = document.createElement('canvas')
  canvas.width = Math.ceil(bounds.width / grain)
  canvas.height = Math.ceil(bounds.height / grain)
  const context = canvas.getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D
  context.setTransform(1 / grain, 0, 0, 1 / grain, -x / grain, -y / grain)
  drawElement(context, element, 1)
  return { pixels: context.getImageData(0, 0, canvas.width, canvas.height), bounds, cardTop: top }
}

function drawElement(context: CanvasRenderingContext2D, element: Element, parentOpacity: number): void {
  const box = element.getBoundingClientRect()
  // A long entry has thousands of lines that are not on the screen. Drawing them would take seconds.
  if (box.bottom < 0 || box.top > innerHeight) return
  const style = getComputedStyle(element)
  const opacity = parentOpacity * Number(style.opacity)
  if (opacity === 0 || style.visibility === 'hidden' || box.width === 0) return
  context.globalAlpha = opacity
  if (style.backgroundColor !== 'rgba(0, 0, 0, 0)') {
    context.fillStyle = style.backgroundColor
    context.beginPath()
    context.roundRect(box.x, box.y, box.width, box.height, Number.parseFloat(style.borderRadius) || 0)
    context.fill()
  }
  if (element instanceof HTMLImageElement) drawPhoto(context, element, box)
  else if (element instanceof SVGSVGElement) drawIcon(context, element)
  else {
    for (const child of element.childNodes) {
      if (child instanceof Element) drawElement(context, child, opacity)
      else if (child instanceof Text) drawText(context, child, style.color, opacity)
    }
  }
}

/** Crops the photo to its box, as on the page. */
function drawPhoto(context: CanvasRenderingContext2D, image: HTMLImageElement, box: DOMRect): void {
  if (!image.complete || image.naturalWidth === 0) return
  const { source, width, height } = thumbnailOf(image)
  const scale = Math.max(box.width / width, box.height / height)
  const [cropWidth, cropHeight] = [box.width / scale, box.height / scale]
  const [x, y] = [(width - cropWidth) / 2, (height - cropHeight) / 2]
  context.drawImage(source, x, y, cropWidth, cropHeight, box.x, box.y, box.width, box.height)
}

function drawIcon(context: CanvasRenderingContext2D, icon: SVGSVGElement): void {
  for (const path of icon.querySelectorAll('path')) {
    const { a, b, c, d, e, f } = path.getScreenCTM() ?? new DOMMatrix()
    context.save()
    context.fillStyle = getComputedStyle(path).fill
    context.transform(a, b, c, d, e, f)
    context.fill(new Path2D(path.getAttribute('d') ?? ''))
    context.restore()
  }
}

function drawText(context: CanvasRenderingContext2D, text: Text, color: string, opacity: number): void {
  const range = document.createRange()
  context.fillStyle = color
  context.globalAlpha = opacity * textOpacity
  for (const { index, 0: word } of text.data.matchAll(/\S+/g)) {
    range.setStart(text, index)
    range.setEnd(text, index + word.length)
    for (const { x, y, width, height } of range.getClientRects())
      context.fillRect(x, y + height * 0.35, width, height * 0.4)
  }
}
