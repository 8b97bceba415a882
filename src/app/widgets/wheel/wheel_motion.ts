import { prefersReducedMotion } from '#app/layers/slide.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { type Deceleration, decelerate, projectedRest } from './deceleration.ts'

/** If the user drags a wheel beyond its first or last row, the wheel moves by this fraction of the finger's movement. */
const resistance = 0.3

/**
 * The position of a picker's wheel in rows, and its movement to other rows. `first` and `last` are infinite for a wheel that
 * turns without end.
 */
export class WheelMotion {
  onMove: () => void = () => {}
  /** Called with true when the user starts to turn the wheel, and with false when it has come to rest. */
  onTurning: (isUserControlled: boolean) => void = () => {}
  readonly #first: number
  readonly #last: number
  #position: number
  #movement: Deceleration | undefined
  #startTime = 0
  #frame = 0
  #isUserControlled = false

  constructor({ position, first, last }: Record<'position' | 'first' | 'last', number>) {
    this.#first = first
    this.#last = last
    this.#position = this.nearest(position)
  }

  get position(): number {
    return this.#position
  }

  get isTurning(): boolean {
    return this.#movement !== undefined
  }

  /** Whether the user has turned the wheel and it hasn't come to rest yet. */
  get isUserControlled(): boolean {
    return this.#isUserControlled
  }

  /** The row on which the wheel rests, or will rest if it still turns. */
  get targetRow(): number {
    return this.#movement?.to ?? this.nearest(this.#position)
  }

  nearest(position: number): number {
    return clamp(Math.round(position), this.#first, this.#last)
  }

  /** Stops the wheel, because the user has touched it. */
  grab(): void {
    this.stop()
    this.#setUserControlled(true)
  }

  /** Moves the wheel to a position while the user drags it. */
  dragTo(position: number): void {
    this.grab()
    const end = this.nearest(position)
    const isBeyond = position < this.#first || position > this.#last
    this.#position = isBeyond ? end + (position - end) * resistance : position
    this.onMove()
  }

  /** Lets the wheel turn on after the user has dragged it. `speed` is in rows per ms. */
  release(speed = 0): void {
    this.#setUserControlled(true)
    this.turn(projectedRest(this.#position, speed), speed)
  }

  /** Turns the wheel by some rows, counted from the row on which it rests or will rest. */
  step(rows: number): void {
    this.#setUserControlled(true)
    this.turn((this.#movement?.to ?? this.#position) + rows)
  }

  /** Turns the wheel to a position in rows. By default it starts at its current speed. */
  turn(position: number, speed = this.#speed): void {
    const movement = decelerate({ from: this.#position, to: this.nearest(position), speed })
    const skipsAnimation = prefersReducedMotion()
    this.stop()
    this.#movement = movement
    // The movement of the wheel starts at the time of the frame that is on the screen, so that the next frame already shows it.
    this.#startTime = skipsAnimation ? -movement.duration : frameTime()
    this.#frame = requestAnimationFrame(() => this.#animate(movement))
    this.onMove()
  }

  stop(): void {
    cancelAnimationFrame(this.#frame)
    this.#movement = undefined
  }

  get #speed(): number {
    const elapsed = frameTime() - this.#startTime
    return this.#movement ? this.#movement.at(elapsed + 1) - this.#movement.at(elapsed) : 0
  }

  #animate(movement: Deceleration): void {
    const elapsed = frameTime() - this.#startTime
    const isDone = elapsed >= movement.duration
    this.#position = isDone ? movement.to : movement.at(elapsed)
    if (isDone) this.#movement = undefined
    else this.#frame = requestAnimationFrame(() => this.#animate(movement))
    this.onMove()
    if (isDone) this.#setUserControlled(false)
  }

  #setUserControlled(isUserControlled: boolean): void {
    if (isUserControlled === this.#isUserControlled) return
    this.#isUserControlled = isUserControlled
    this.onTurning(isUserControlled)
  }
}

const frameTime = () => Number(document.timeline.currentTime)
