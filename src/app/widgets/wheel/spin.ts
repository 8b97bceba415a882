import { prefersReducedMotion } from '#app/layers/slide.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { type Deceleration, glide, projectedRest } from './deceleration.ts'

/** Beyond its first and last row a wheel follows the finger less and less willingly. */
const give = 0.3

/** Where a wheel stands, in rows, and how it gets to the next one. Its ends are infinite when it loops. */
export class Spin {
  onMove: () => void = () => {}
  /** A hand has taken it, or what a hand has begun has come to rest. */
  onTurning: (isByHand: boolean) => void = () => {}
  readonly #first: number
  readonly #last: number
  #position: number
  #glide: Deceleration | undefined
  #begin = 0
  #frame = 0
  #isByHand = false

  constructor({ position, first, last }: Record<'position' | 'first' | 'last', number>) {
    this.#first = first
    this.#last = last
    this.#position = this.nearest(position)
  }

  get position(): number {
    return this.#position
  }

  get isTurning(): boolean {
    return this.#glide !== undefined
  }

  /** From the first touch until it rests. */
  get isByHand(): boolean {
    return this.#isByHand
  }

  /** The row on which it stands, or will. */
  get heading(): number {
    return this.#glide?.to ?? this.nearest(this.#position)
  }

  nearest(position: number): number {
    return clamp(Math.round(position), this.#first, this.#last)
  }

  /** A hand takes it where it is. */
  catch(): void {
    this.stop()
    this.#setByHand(true)
  }

  /** A hand has it at this place. */
  hold(position: number): void {
    this.catch()
    const end = this.nearest(position)
    const isBeyond = position < this.#first || position > this.#last
    this.#position = isBeyond ? end + (position - end) * give : position
    this.onMove()
  }

  /** A hand lets it go, at a speed in rows per millisecond. */
  release(speed = 0): void {
    this.#setByHand(true)
    this.turn(projectedRest(this.#position, speed), speed)
  }

  /** A hand sends it on from the row on which it will rest. */
  step(rows: number): void {
    this.#setByHand(true)
    this.turn((this.#glide?.to ?? this.#position) + rows)
  }

  /** Goes on as fast as it is. */
  turn(position: number, speed = this.#speed): void {
    const way = glide({ from: this.#position, to: this.nearest(position), speed })
    const isStill = prefersReducedMotion()
    this.stop()
    this.#glide = way
    // From the frame that is on the screen, so that the next one is on its way already.
    this.#begin = isStill ? -way.duration : frameTime()
    this.#frame = requestAnimationFrame(() => this.#goOn(way))
    this.onMove()
  }

  stop(): void {
    cancelAnimationFrame(this.#frame)
    this.#glide = undefined
  }

  get #speed(): number {
    const elapsed = frameTime() - this.#begin
    return this.#glide ? this.#glide.at(elapsed + 1) - this.#glide.at(elapsed) : 0
  }

  #goOn(way: Deceleration): void {
    const elapsed = frameTime() - this.#begin
    const isDone = elapsed >= way.duration
    this.#position = isDone ? way.to : way.at(elapsed)
    if (isDone) this.#glide = undefined
    else this.#frame = requestAnimationFrame(() => this.#goOn(way))
    this.onMove()
    if (isDone) this.#setByHand(false)
  }

  #setByHand(isByHand: boolean): void {
    if (isByHand === this.#isByHand) return
    this.#isByHand = isByHand
    this.onTurning(isByHand)
  }
}

const frameTime = () => Number(document.timeline.currentTime)
