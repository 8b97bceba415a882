import { drawMood } from './mood_picture.ts'

interface Sprite {
  readonly mood: string
  readonly x: number
  readonly y: number
  readonly radius: number
  readonly angle: number
}

/** A ball or spark to draw, as a tuple. Sending tuples to the worker takes half the time of sending objects. */
type SpriteTuple = readonly [mood: string, x: number, y: number, radius: number, angle: number]

export interface Frame {
  readonly sprites: readonly SpriteTuple[]
  /** Number of canvas pixels per CSS pixel with which a frame is drawn. */
  readonly ratio: number
}

/**
 * Messages from the page to the worker that draws the balls: first the canvas and its size in CSS pixels, then pictures of
 * moods and frames.
 */
export type CanvasMessage =
  | { readonly canvas: OffscreenCanvas; readonly width: number; readonly height: number }
  | { readonly mood: string; readonly picture: ImageBitmap }
  | Frame

/**
 * A canvas with balls that fills `view`, whose size mustn't change later. A worker draws on it: without a GPU, drawing many
 * rotated pictures is slow, and the page must stay responsive to touch.
 */
export class BallCanvas {
  /** Resolves when the first frame with balls is visible. From then on a screenshot shows them. */
  readonly firstFrame: Promise<unknown>
  readonly #thread = new Worker(new URL('./ball_canvas_worker.ts', import.meta.url), { type: 'module' })
  readonly #pictures = new Map<string, Promise<void>>()
  readonly #minPixelRatio: number

  /** Balls that don't move are drawn with at least `minPixelRatio` canvas pixels per CSS pixel. */
  constructor(view: HTMLElement, minPixelRatio: number, signal: AbortSignal) {
    this.#minPixelRatio = minPixelRatio
    const element = view.appendChild(document.createElement('canvas'))
    const canvas = element.transferControlToOffscreen()
    this.#post({ canvas, width: view.clientWidth, height: view.clientHeight }, canvas)
    this.firstFrame = new Promise((resolve) => {
      this.#thread.addEventListener('message', () => requestAnimationFrame(resolve), { once: true })
    })
    signal.addEventListener('abort', () => {
      this.#thread.terminate()
      element.remove()
    })
  }

  /** Draws the picture of a mood for balls of about this radius, once per mood, and sends it to the worker. */
  prepare(mood: string, url: string | undefined, radius: number): Promise<void> {
    const make = async () => {
      const picture = await createImageBitmap(await drawMood(mood, url, radius, this.#pixelRatio(true)))
      this.#post({ mood, picture }, picture)
    }
    const bitmap = this.#pictures.get(mood) ?? make()
    this.#pictures.set(mood, bitmap)
    return bitmap
  }

  draw(sprites: readonly Sprite[], isResting: boolean): void {
    const tuples = sprites.map(({ mood, x, y, radius, angle }): SpriteTuple => [mood, x, y, radius, angle])
    this.#post({ sprites: tuples, ratio: this.#pixelRatio(isResting) })
  }

  /** Returns the number of canvas pixels per CSS pixel. Moving balls need no more than the screen has. */
  #pixelRatio(isResting: boolean): number {
    return isResting ? Math.max(this.#minPixelRatio, devicePixelRatio) : devicePixelRatio
  }

  #post(message: CanvasMessage, ...transfer: Transferable[]): void {
    this.#thread.postMessage(message, transfer)
  }
}
