import type { CanvasMessage, Frame } from './ball_canvas.ts'
import { pictureSize } from './mood_picture.ts'

const pictures = new Map<string, ImageBitmap>()
let setup: Extract<CanvasMessage, { canvas: unknown }>
let context: OffscreenCanvasRenderingContext2D
let latest: Frame | undefined
let isFirstFrame = true

addEventListener('message', ({ data }: MessageEvent<CanvasMessage>) => {
  if ('canvas' in data) {
    setup = data
    context = setup.canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  } else if ('picture' in data) pictures.set(data.mood, data.picture)
  else {
    // The page may send several frames before the next repaint. Only the latest one is drawn.
    if (!latest) requestAnimationFrame(draw)
    latest = data
  }
})

function draw(): void {
  const { sprites, ratio } = latest as Frame
  latest = undefined
  clear(Math.round(setup.width * ratio), Math.round(setup.height * ratio))
  for (const [mood, x, y, radius, angle] of sprites) {
    const picture = pictures.get(mood)
    if (!picture) continue
    const [cos, sin] = [Math.cos(angle) * ratio, Math.sin(angle) * ratio]
    const side = pictureSize(radius)
    context.setTransform(cos, sin, -sin, cos, x * ratio, y * ratio)
    context.drawImage(picture, -side / 2, -side / 2, side, side)
  }
  // Tells the page that the first frame is drawn. It becomes visible when the current animation frame ends, so this waits for
  // the next one.
  if (isFirstFrame) requestAnimationFrame(() => postMessage('drawn'))
  isFirstFrame = false
}

function clear(width: number, height: number): void {
  if (context.canvas.width === width && context.canvas.height === height) {
    context.resetTransform()
    context.clearRect(0, 0, width, height)
  } else Object.assign(context.canvas, { width, height })
}
