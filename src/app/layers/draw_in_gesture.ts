import { clamp } from '#common/numbers/clamp.ts'
import { completesAfterRelease, type Slide, shadow } from './slide.ts'

interface Drawn {
  readonly slide: Slide
  /** How wide it is, in pixels. */
  readonly size: number
  /** The rest of the way, when the finger has let go. */
  readonly arrive: () => unknown
  readonly leave: () => unknown
}

/** A finger that draws a layer in. It begins a moment before the layer is there, and may have let go by then. */
export class DrawInGesture {
  #distance = 0
  #speed: number | undefined
  #drawn: Drawn | undefined

  take(drawn: Drawn): void {
    this.#drawn = drawn
    this.#follow()
  }

  move(distance: number): void {
    this.#distance = distance
    this.#follow()
  }

  letGo(speed: number): void {
    this.#speed = speed
    this.#follow()
  }

  #follow(): void {
    if (!this.#drawn) return
    const { slide, size, arrive, leave } = this.#drawn
    // Its shadow is there already, so that its edge goes with the finger.
    const share = clamp((this.#distance + shadow) / (size + shadow), 0, 1)
    slide.stand(share)
    if (this.#speed === undefined) return
    slide.speed = Math.abs(this.#speed) / size
    if (completesAfterRelease(share, this.#speed)) arrive()
    else leave()
  }
}
