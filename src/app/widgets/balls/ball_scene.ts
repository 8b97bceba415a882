import type { BallCanvas } from './ball_canvas.ts'
import type { Ball, BallWorld } from './ball_world.ts'
import { createSparks, growOrShrink, moveSpark, type Spark } from './burst.ts'
import { areaOf, middleOf, moveInside, type Position } from './outline.ts'
import { startingPositions } from './starting_positions.ts'
import { watchTilt } from './tilt.ts'

interface Contents {
  readonly moods: readonly string[]
  /** Returns the radius of the ball with this mood as a fraction of `radius`. */
  readonly scaleOf: (mood: string) => number
  /** Fraction of the view's height, from the top, in which no ball starts to fall. */
  readonly above: number
  readonly radius: number
  /** Returns the URL of a mood's picture. Undefined for an emoji, which has none. */
  readonly urlOf: (mood: string) => string | undefined
}

/**
 * Largest fraction by which a ball's radius is reduced at random. Balls of exactly one size lock into a regular pattern and no
 * longer roll when the phone is tilted.
 */
const sizeVariation = 0.12

/** Largest number of balls. Dropping one more makes all of them burst. */
const maxBalls = 150
/** Time in ms for which no balls are visible after all of them have burst. */
const emptyTime = 1800

/** Simulates and draws balls while they move and are visible. Otherwise it uses no CPU time. */
export class BallScene {
  readonly world: BallWorld
  readonly #canvas: BallCanvas
  readonly #signal: AbortSignal
  readonly #wantsLessMotion = matchMedia('(prefers-reduced-motion: reduce)').matches
  #contents: Contents | undefined
  #isEmptied = false
  #sparks: Spark[] = []
  #isOnScreen = false
  #isCovered = false
  #tilt: AbortController | undefined
  #frame = 0
  #last = 0

  /** `view` must already have its final size, because `world` is laid out for it. */
  constructor(view: HTMLElement, world: BallWorld, canvas: BallCanvas, signal: AbortSignal) {
    this.world = world
    this.#canvas = canvas
    this.#signal = signal
    const observer = new IntersectionObserver((entries) => {
      this.#isOnScreen = entries.at(-1)?.isIntersecting ?? false
      this.#updateTiltSensor()
    })
    observer.observe(view)
    signal.addEventListener('abort', () => {
      observer.disconnect()
      this.#tilt?.abort()
      cancelAnimationFrame(this.#frame)
    })
  }

  /** Replaces all balls by new ones that fall in. Balls that don't fit are left out. */
  async show(contents: Contents): Promise<void> {
    this.#contents = contents
    const { moods, radius, scaleOf, above } = contents
    await Promise.all([...new Set(moods)].map((mood) => this.#prepare(mood, radius)))
    for (const ball of this.world.balls) this.world.remove(ball)
    const { outline, shelf } = this.world
    for (const [index, [x, y]] of startingPositions(moods.length, radius, outline, shelf, above).entries())
      this.#add(moods[index] as string, radius * scaleOf(moods[index] as string), [x, y])
    if (this.#wantsLessMotion) await this.#simulateUntilRest()
    if (this.#signal.aborted) return
    this.#draw(true)
    this.startAnimation()
    await this.#canvas.firstFrame
  }

  /**
   * Drops one more ball from `position`. Returns false if there are too many: then all balls burst, and those of the last
   * `show` return after `emptyTime`.
   */
  drop(mood: string, position: Position): boolean {
    if (this.#isEmptied) return true
    if (this.world.balls.size < maxBalls) {
      const radius = Math.sqrt((0.5 * areaOf(this.world.outline)) / maxBalls / Math.PI)
      const add = () => {
        this.#add(mood, radius, moveInside(this.world.outline, position, radius))
        this.startAnimation()
      }
      void this.#prepare(mood, radius).then(add)
      return true
    }
    this.#isEmptied = true
    for (const ball of this.world.balls) {
      this.world.remove(ball)
      if (!this.#wantsLessMotion) this.#sparks.push(...createSparks(ball).slice(0, 4))
    }
    this.startAnimation()
    const restore = () => {
      this.#isEmptied = false
      if (this.#contents && !this.#signal.aborted) void this.show(this.#contents)
    }
    setTimeout(restore, emptyTime)
    return false
  }

  /** Whether another page covers the balls. The `IntersectionObserver` doesn't notice that. */
  set isCovered(isCovered: boolean) {
    this.#isCovered = isCovered
    this.#updateTiltSensor()
  }

  get #isVisible(): boolean {
    return this.#isOnScreen && !this.#isCovered
  }

  /**
   * Listens to the motion sensor only while the balls are visible: it fires 60 times a second, and each event wakes the page.
   */
  #updateTiltSensor(): void {
    if (this.#isVisible === (this.#tilt !== undefined)) return
    this.#tilt?.abort()
    this.#tilt = this.#isVisible ? new AbortController() : undefined
    const onChange = (gravity: BallWorld['gravity']) => {
      this.world.gravity = gravity
      this.startAnimation()
    }
    if (this.#tilt && !this.#wantsLessMotion) watchTilt(onChange, this.#tilt.signal)
    this.startAnimation()
  }

  /** Starts the animation of the balls. Must be called after every change that makes them move. */
  startAnimation(): void {
    if (this.#frame || !this.#isVisible || this.#signal.aborted) return
    this.#last = 0
    this.#frame = requestAnimationFrame(this.#tick)
  }

  readonly #tick = (now: number) => {
    // Simulates at most 1/30 s per frame. So the balls continue where they were after a pause, and move in slow motion on a
    // slow phone.
    const seconds = Math.min(1 / 30, (now - (this.#last || now - 16)) / 1000)
    this.#last = now
    for (const ball of this.world.balls) {
      if (!ball.isPressed && ball.radius === ball.size) continue
      this.world.wakeUp()
      if (growOrShrink(ball, seconds)) this.#burst(ball)
    }
    for (const spark of this.#sparks) moveSpark(spark, this.world.gravity, seconds)
    this.#sparks = this.#sparks.filter(({ timeLeft }) => timeLeft > 0)
    const moves = this.world.step(seconds) || this.#sparks.length > 0
    this.#draw(!moves)
    this.#frame = moves && this.#isVisible ? requestAnimationFrame(this.#tick) : 0
  }

  /** Lets a ball burst. A new ball with the same mood appears a second later. */
  #burst(ball: Ball): void {
    this.world.remove(ball)
    if (!this.#wantsLessMotion) this.#sparks.push(...createSparks(ball))
    const restore = () => {
      if (this.#isEmptied) return
      this.world.add(ball.mood, ball.size, ...middleOf(this.world.outline))
      this.startAnimation()
    }
    setTimeout(restore, 1000)
  }

  /**
   * Simulates until the balls rest, before they are shown. It is for users who have set the device to reduced motion. It works
   * at most 8 ms per frame, so that the page stays responsive.
   */
  async #simulateUntilRest(): Promise<void> {
    for (let moves = true; moves && !this.#signal.aborted; ) {
      for (const start = performance.now(); moves && performance.now() - start < 8; )
        moves = this.world.step(1 / 60)
      await new Promise(requestAnimationFrame)
    }
  }

  #draw(isResting: boolean): void {
    this.#canvas.draw([...this.world.balls, ...this.#sparks], isResting)
  }

  #add(mood: string, radius: number, [x, y]: Position): void {
    this.world.add(mood, radius * (1 - sizeVariation * Math.random()), x, y)
  }

  #prepare(mood: string, radius: number): Promise<void> {
    return this.#canvas.prepare(mood, this.#contents?.urlOf(mood), radius)
  }
}
