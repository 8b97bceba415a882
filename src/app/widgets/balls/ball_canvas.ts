import { drawMood } from './mood_picture.ts'

interface Round {
  readonly mood: string
  readonly x: number
  readonly y: number
  readonly radius: number
  readonly angle: number
}

/** The same as a list, which is told in half the time. */
type Drawn = readonly [mood: string, x: number, y: number, radius: number, angle: number]

export interface Drawing {
  readonly drawn: readonly Drawn[]
  /** Pixels for each point. */
  readonly ratio: number
}

/** What the page says to the thread: which paper it has, and of how many points, then pictures and drawings. */
export type CanvasMessage =
  | { readonly paper: OffscreenCanvas; readonly wide: number; readonly high: number }
  | { readonly mood: string; readonly picture: ImageBitmap }
  | Drawing

/**
 * A canvas that fills a view of a lasting size. A thread of its own draws on it: turned pictures are much work where no
 * graphics chip helps, and the page has to answer the finger.
 */
export class BallCanvas {
  /** As soon as somebody sees, or copies, what was drawn first. */
  readonly isThere: Promise<unknown>
  readonly #thread = new Worker(new URL('./ball_paper_worker.ts', import.meta.url), { type: 'module' })
  readonly #pictures = new Map<string, Promise<void>>()
  readonly #fewest: number

  /** What lies still has at least `fewest` pixels for each point. */
  constructor(view: HTMLElement, fewest: number, signal: AbortSignal) {
    this.#fewest = fewest
    const canvas = view.appendChild(document.createElement('canvas'))
    const paper = canvas.transferControlToOffscreen()
    this.#say({ paper, wide: view.clientWidth, high: view.clientHeight }, paper)
    this.isThere = new Promise((resolve) => {
      this.#thread.addEventListener('message', () => requestAnimationFrame(resolve), { once: true })
    })
    signal.addEventListener('abort', () => {
      this.#thread.terminate()
      canvas.remove()
    })
  }

  /** Makes the picture of a mood, once, for balls of about that size. */
  prepare(mood: string, address: string | undefined, radius: number): Promise<void> {
    const make = async () => {
      const picture = await createImageBitmap(await drawMood(mood, address, radius, this.#ratio(true)))
      this.#say({ mood, picture }, picture)
    }
    const made = this.#pictures.get(mood) ?? make()
    this.#pictures.set(mood, made)
    return made
  }

  draw(all: readonly Round[], isStill: boolean): void {
    const drawn = all.map(({ mood, x, y, radius, angle }): Drawn => [mood, x, y, radius, angle])
    this.#say({ drawn, ratio: this.#ratio(isStill) })
  }

  /** Nobody sees more than the screen has while they move. */
  #ratio(isStill: boolean): number {
    return isStill ? Math.max(this.#fewest, devicePixelRatio) : devicePixelRatio
  }

  #say(what: CanvasMessage, ...given: Transferable[]): void {
    this.#thread.postMessage(what, given)
  }
}
