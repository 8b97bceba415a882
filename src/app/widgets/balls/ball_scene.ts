import type { BallCanvas } from './ball_canvas.ts'
import type { Ball, BallWorld } from './ball_world.ts'
import { moveSparks, type Spark, sparksOf, swell } from './burst.ts'
import { areaOf, middleOf, movedInto, type Spot } from './outline.ts'
import { startingPositions } from './starting_positions.ts'
import { watchTilt } from './tilt.ts'

interface Contents {
  readonly moods: readonly string[]
  /** How large the ball of a mood is beside the largest. */
  readonly shareOf: (mood: string) => number
  /** The share of the height in which none begins to fall. */
  readonly above: number
  readonly radius: number
  /** Where the picture of a mood is. An emoji has none. */
  readonly addressOf: (mood: string) => string | undefined
}

/** Balls of one size lock into each other like eggs in a box, and no longer roll when the phone is tilted. */
const unlike = 0.12

/** When one more drops in, it is too crowded. */
const mostBalls = 150
/** Milliseconds that the room stays empty then. */
const emptyTime = 1800

/** Moves balls, and has them drawn, while they are not at rest and somebody can see them. Else it does nothing. */
export class BallScene {
  readonly world: BallWorld
  readonly #paper: BallCanvas
  readonly #signal: AbortSignal
  readonly #wantsLessMotion = matchMedia('(prefers-reduced-motion: reduce)').matches
  #contents: Contents | undefined
  #isEmptied = false
  #sparks: Spark[] = []
  #isInSight = false
  #isCovered = false
  #tilt: AbortController | undefined
  #frame = 0
  #last = 0

  /** The view has its size already: the world is within it. */
  constructor(view: HTMLElement, world: BallWorld, paper: BallCanvas, signal: AbortSignal) {
    this.world = world
    this.#paper = paper
    this.#signal = signal
    const sight = new IntersectionObserver((entries) => {
      this.#isInSight = entries.at(-1)?.isIntersecting ?? false
      this.#followTilt()
    })
    sight.observe(view)
    signal.addEventListener('abort', () => {
      sight.disconnect()
      this.#tilt?.abort()
      cancelAnimationFrame(this.#frame)
    })
  }

  /** Lets the balls fall in. Those that there is no room for are left out. */
  async show(contents: Contents): Promise<void> {
    this.#contents = contents
    const { moods, radius, shareOf, above } = contents
    await Promise.all([...new Set(moods)].map((mood) => this.#prepare(mood, radius)))
    for (const ball of this.world.balls) this.world.remove(ball)
    const { outline, shelf } = this.world
    for (const [at, [x, y]] of startingPositions(moods.length, radius, outline, shelf, above).entries())
      this.#add(moods[at] as string, radius * shareOf(moods[at] as string), [x, y])
    if (this.#wantsLessMotion) await this.#settle()
    if (this.#signal.aborted) return
    this.#draw(true)
    this.wake()
    await this.#paper.isThere
  }

  /**
   * Lets one more fall in from there. Answers false when it was one too many: then all burst, and those that were shown
   * at first come again.
   */
  drop(mood: string, spot: Spot): boolean {
    if (this.#isEmptied) return true
    if (this.world.balls.size < mostBalls) {
      const radius = Math.sqrt((0.5 * areaOf(this.world.outline)) / mostBalls / Math.PI)
      const fall = () => {
        this.#add(mood, radius, movedInto(this.world.outline, spot, radius))
        this.wake()
      }
      void this.#prepare(mood, radius).then(fall)
      return true
    }
    this.#isEmptied = true
    for (const ball of this.world.balls) {
      this.world.remove(ball)
      if (!this.#wantsLessMotion) this.#sparks.push(...sparksOf(ball).slice(0, 4))
    }
    this.wake()
    const comeBack = () => {
      this.#isEmptied = false
      if (this.#contents && !this.#signal.aborted) void this.show(this.#contents)
    }
    setTimeout(comeBack, emptyTime)
    return false
  }

  /** Another page lies over the view, which still counts as in sight. */
  set isCovered(isCovered: boolean) {
    this.#isCovered = isCovered
    this.#followTilt()
  }

  get #isSeen(): boolean {
    return this.#isInSight && !this.#isCovered
  }

  /** Only while somebody sees the balls: the sensor tells sixty times a second, and each time wakes the page. */
  #followTilt(): void {
    if (this.#isSeen === (this.#tilt !== undefined)) return
    this.#tilt?.abort()
    this.#tilt = this.#isSeen ? new AbortController() : undefined
    const pull = (way: BallWorld['gravity']) => {
      this.world.gravity = way
      this.wake()
    }
    if (this.#tilt && !this.#wantsLessMotion) watchTilt(pull, this.#tilt.signal)
    this.wake()
  }

  /** After anything that stirs the balls. */
  wake(): void {
    if (this.#frame || !this.#isSeen || this.#signal.aborted) return
    this.#last = 0
    this.#frame = requestAnimationFrame(this.#tick)
  }

  readonly #tick = (now: number) => {
    // After a pause it goes on from where it was, and a phone that is too slow shows it slower.
    const seconds = Math.min(1 / 30, (now - (this.#last || now - 16)) / 1000)
    this.#last = now
    for (const ball of this.world.balls) {
      if (!ball.isPressed && ball.radius === ball.size) continue
      this.world.stir()
      if (swell(ball, seconds)) this.#burst(ball)
    }
    for (const spark of this.#sparks) moveSparks(spark, this.world.gravity, seconds)
    this.#sparks = this.#sparks.filter(({ left }) => left > 0)
    const moves = this.world.step(seconds) || this.#sparks.length > 0
    this.#draw(!moves)
    this.#frame = moves && this.#isSeen ? requestAnimationFrame(this.#tick) : 0
  }

  /** It comes back a second later. */
  #burst(ball: Ball): void {
    this.world.remove(ball)
    if (!this.#wantsLessMotion) this.#sparks.push(...sparksOf(ball))
    const comeBack = () => {
      if (this.#isEmptied) return
      this.world.add(ball.mood, ball.size, ...middleOf(this.world.outline))
      this.wake()
    }
    setTimeout(comeBack, 1000)
  }

  /** Lets them come to rest before anybody sees them, a little in each frame so that the page goes on. */
  async #settle(): Promise<void> {
    for (let moves = true; moves && !this.#signal.aborted; ) {
      for (const start = performance.now(); moves && performance.now() - start < 8; )
        moves = this.world.step(1 / 60)
      await new Promise(requestAnimationFrame)
    }
  }

  #draw(isStill: boolean): void {
    this.#paper.draw([...this.world.balls, ...this.#sparks], isStill)
  }

  #add(mood: string, radius: number, [x, y]: Spot): void {
    this.world.add(mood, radius * (1 - unlike * Math.random()), x, y)
  }

  #prepare(mood: string, radius: number): Promise<void> {
    return this.#paper.prepare(mood, this.#contents?.addressOf(mood), radius)
  }
}
