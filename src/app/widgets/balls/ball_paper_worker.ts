import type { CanvasMessage, Drawing } from './ball_canvas.ts'
import { sideOf } from './mood_picture.ts'

const pictures = new Map<string, ImageBitmap>()
let paper: Extract<CanvasMessage, { paper: unknown }>
let pen: OffscreenCanvasRenderingContext2D
let latest: Drawing | undefined
let isBlank = true

addEventListener('message', ({ data }: MessageEvent<CanvasMessage>) => {
  if ('paper' in data) {
    paper = data
    pen = paper.paper.getContext('2d') as OffscreenCanvasRenderingContext2D
  } else if ('picture' in data) pictures.set(data.mood, data.picture)
  else {
    // Whatever the page has said since the last frame, only the latest is worth drawing.
    if (!latest) requestAnimationFrame(draw)
    latest = data
  }
})

function draw(): void {
  const { drawn, ratio } = latest as Drawing
  latest = undefined
  clear(Math.round(paper.wide * ratio), Math.round(paper.high * ratio))
  for (const [mood, x, y, radius, angle] of drawn) {
    const picture = pictures.get(mood)
    if (!picture) continue
    const [cos, sin] = [Math.cos(angle) * ratio, Math.sin(angle) * ratio]
    const side = sideOf(radius)
    pen.setTransform(cos, sin, -sin, cos, x * ratio, y * ratio)
    pen.drawImage(picture, -side / 2, -side / 2, side, side)
  }
  // The page gets it with the end of this frame.
  if (isBlank) requestAnimationFrame(() => postMessage('drawn'))
  isBlank = false
}

function clear(width: number, height: number): void {
  if (pen.canvas.width === width && pen.canvas.height === height) {
    pen.resetTransform()
    pen.clearRect(0, 0, width, height)
  } else Object.assign(pen.canvas, { width, height })
}
