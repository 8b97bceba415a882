import { thumbnailOf } from './decode_thumbnails.ts'

/** Letters cover about so much of the band that they stand in. */
const ink = 0.5

/**
 * A small picture of a laid-out element, a pixel for each `grain` points: what it looks like from far away. It is drawn
 * by hand from what the page knows, since the browser's own way to a picture of an element takes longer than the whole
 * effect. Words become bands, photographs and signs are themselves.
 */
export function rasterizeCard(element: HTMLElement, grain: number): ImageData {
  const { left, top, width, height } = element.getBoundingClientRect()
  const canvas = document.createElement('canvas')
  canvas.width = Math.ceil(width / grain)
  canvas.height = Math.ceil(height / grain)
  const pen = canvas.getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D
  pen.setTransform(1 / grain, 0, 0, 1 / grain, -left / grain, -top / grain)
  drawElement(pen, element, 1)
  return pen.getImageData(0, 0, canvas.width, canvas.height)
}

function drawElement(pen: CanvasRenderingContext2D, element: Element, above: number): void {
  const style = getComputedStyle(element)
  const opacity = above * Number(style.opacity)
  const box = element.getBoundingClientRect()
  if (opacity === 0 || style.visibility === 'hidden' || box.width === 0) return
  pen.globalAlpha = opacity
  if (style.backgroundColor !== 'rgba(0, 0, 0, 0)') {
    pen.fillStyle = style.backgroundColor
    pen.beginPath()
    pen.roundRect(box.x, box.y, box.width, box.height, Number.parseFloat(style.borderRadius) || 0)
    pen.fill()
  }
  if (element instanceof HTMLImageElement) drawPhotograph(pen, element, box)
  else if (element instanceof SVGSVGElement) drawSign(pen, element)
  else {
    for (const child of element.childNodes) {
      if (child instanceof Element) drawElement(pen, child, opacity)
      else if (child instanceof Text) drawWords(pen, child, style.color, opacity)
    }
  }
}

/** Cut to its box as on the page. */
function drawPhotograph(pen: CanvasRenderingContext2D, image: HTMLImageElement, box: DOMRect): void {
  if (!image.complete || image.naturalWidth === 0) return
  const { drawn, wide, high } = thumbnailOf(image)
  const scale = Math.max(box.width / wide, box.height / high)
  const [width, height] = [box.width / scale, box.height / scale]
  const [x, y] = [(wide - width) / 2, (high - height) / 2]
  pen.drawImage(drawn, x, y, width, height, box.x, box.y, box.width, box.height)
}

function drawSign(pen: CanvasRenderingContext2D, sign: SVGSVGElement): void {
  for (const path of sign.querySelectorAll('path')) {
    const { a, b, c, d, e, f } = path.getScreenCTM() ?? new DOMMatrix()
    pen.save()
    pen.fillStyle = getComputedStyle(path).fill
    pen.transform(a, b, c, d, e, f)
    pen.fill(new Path2D(path.getAttribute('d') ?? ''))
    pen.restore()
  }
}

function drawWords(pen: CanvasRenderingContext2D, text: Text, color: string, opacity: number): void {
  const range = document.createRange()
  pen.fillStyle = color
  pen.globalAlpha = opacity * ink
  for (const { index, 0: word } of text.data.matchAll(/\S+/g)) {
    range.setStart(text, index)
    range.setEnd(text, index + word.length)
    for (const { x, y, width, height } of range.getClientRects())
      pen.fillRect(x, y + height * 0.35, width, height * 0.4)
  }
}
