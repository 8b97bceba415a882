import { clamp } from '#common/numbers/clamp.ts'
import { completesAfterRelease, type Slide, shadowWidth } from './slide.ts'

interface DraggedLayer {
  readonly slide: Slide
  /** Width of the drawer in px. */
  readonly size: number
  /** After the finger was lifted, `moveIn` opens the drawer completely, or `moveOut` closes it again. */
  readonly moveIn: () => unknown
  readonly moveOut: () => unknown
}

/**
 * A finger's drag that moves a drawer into view. It begins a moment before the drawer is rendered, and may already have ended by
 * then.
 */
export class DrawerDrag {
  #distance = 0
  #speed: number | undefined
  #layer: DraggedLayer | undefined

  attach(layer: DraggedLayer): void {
    this.#layer = layer
    this.#update()
  }

  move(distance: number): void {
    this.#distance = distance
    this.#update()
  }

  release(speed: number): void {
    this.#speed = speed
    this.#update()
  }

  #update(): void {
    if (!this.#layer) return
    const { slide, size, moveIn, moveOut } = this.#layer
    // The drawer's shadow is already visible at distance 0, so that the drawer's edge stays at the finger.
    const share = clamp((this.#distance + shadowWidth) / (size + shadowWidth), 0, 1)
    slide.jumpTo(share)
    if (this.#speed === undefined) return
    slide.speed = Math.abs(this.#speed) / size
    if (completesAfterRelease(share, this.#speed)) moveIn()
    else moveOut()
  }
}
