import { Contact, type Disc, type Wall } from './contact.ts'
import { middleOf, moveInside, type Outline, type Position, type Shelf } from './outline.ts'

export interface Ball extends Disc {
  readonly mood: string
  /** Normal radius of the ball. It grows while the user presses it. */
  readonly size: number
  isPressed: boolean
}

/** Speed in CSS pixels per second below which a ball counts as resting. */
const restSpeed = 5
/** Time in s for which all balls must rest before the simulation ends. */
const restTime = 0.4

/**
 * Length in s of a step in the simulation of the balls. Many short steps keep a pile more stable than more work on each step.
 * All steps have the same length, because contacts reuse the impulses of the step before.
 */
const timeStep = 1 / 240

/** Simulates balls that fall, roll and come to rest within a convex outline. All positions and sizes are in CSS pixels. */
export class BallWorld {
  readonly balls = new Set<Ball>()
  readonly outline: Outline
  readonly shelf: Shelf | undefined
  readonly #walls: readonly Wall[]
  #contacts = new Map<number, Contact>()
  #gravity: Position = [0, 2000]
  #held: { ball: Ball; x: number; y: number } | undefined
  #count = 0
  /** Time in s that has passed but isn't simulated yet. At most half a step, and negative if the simulation is ahead. */
  #unsimulated = 0
  #sinceWakeUp = 0
  #restedFor = 0

  constructor(outline: Outline, shelf?: Shelf) {
    this.outline = outline
    this.shelf = shelf
    this.#walls = wallsOf(outline)
  }

  add(mood: string, size: number, x: number, y: number): void {
    const atRest = { angle: 0, speedX: 0, speedY: 0, spin: 0, isPressed: false }
    this.balls.add({ id: this.#count++, mood, size, radius: size, x, y, ...atRest })
    this.wakeUp()
  }

  remove(ball: Ball): void {
    if (this.#held?.ball === ball) this.#held = undefined
    this.balls.delete(ball)
    this.wakeUp()
  }

  /** Acceleration of all balls by gravity in CSS pixels per second², as x and y. */
  get gravity(): Position {
    return this.#gravity
  }

  set gravity(gravity: Position) {
    this.#gravity = gravity
    this.wakeUp()
  }

  ballAt(x: number, y: number): Ball | undefined {
    return [...this.balls].findLast((ball) => Math.hypot(ball.x - x, ball.y - y) <= ball.radius)
  }

  /** Picks up a ball, or moves the one that the user holds. It follows the finger until `release`, and then flies on. */
  drag(ball: Ball, x: number, y: number): void {
    // The finger may leave the outline in which the balls move. The held ball would then press against the wall.
    const [nearX, nearY] = moveInside(this.outline, [x, y], ball.radius)
    this.#held = { ball, x: nearX, y: nearY }
    this.wakeUp()
  }

  get isDragging(): boolean {
    return this.#held !== undefined
  }

  release(): void {
    this.#held = undefined
    this.wakeUp()
  }

  /**
   * Advances the simulation by this time. Returns whether any ball still moves. If not, none moves until `wakeUp` is called.
   */
  step(seconds: number): boolean {
    this.#unsimulated += seconds
    const steps = Math.round(this.#unsimulated / timeStep)
    this.#unsimulated -= steps * timeStep
    this.#contacts = this.#findContacts(steps * timeStep)
    const contacts = [...this.#contacts.values()]
    for (const contact of contacts) contact.measure()
    // Damping grows with time. Without it a pile of balls keeps creeping for half a minute.
    const damping = Math.max(0, this.#sinceWakeUp - 1.5) ** 2
    for (let n = 0; n < steps; n++) {
      for (const ball of this.balls) this.#accelerate(ball, timeStep, damping)
      for (const contact of contacts) contact.applyLastImpulses()
      for (const contact of contacts) contact.solve(timeStep, true)
      for (const ball of this.balls) {
        ball.x += ball.speedX * timeStep
        ball.y += ball.speedY * timeStep
        ball.angle += ball.spin * timeStep
      }
      for (const contact of contacts) {
        contact.measure()
        contact.solve(timeStep, false)
      }
    }
    let fastest = 0
    for (const ball of this.balls) {
      this.#keepInside(ball)
      fastest = Math.max(fastest, Math.hypot(ball.speedX, ball.speedY))
    }
    this.#sinceWakeUp += seconds
    this.#restedFor = fastest < restSpeed ? this.#restedFor + seconds : 0
    return this.#restedFor < restTime
  }

  wakeUp(): void {
    this.#sinceWakeUp = this.#restedFor = 0
  }

  #accelerate(ball: Ball, seconds: number, damping: number): void {
    let [x, y] = this.#gravity
    if (this.#held?.ball === ball) {
      // The held ball hangs on a spring from the finger. The spring's force is limited, so that the ball isn't pushed through
      // others.
      x += (this.#held.x - ball.x) * 1400 - ball.speedX * 60
      y += (this.#held.y - ball.y) * 1400 - ball.speedY * 60
      const scale = Math.min(1, 20_000 / Math.hypot(x, y))
      x *= scale
      y *= scale
    }
    const drag = 1 / (1 + (0.5 + damping) * seconds)
    ball.speedX = (ball.speedX + x * seconds) * drag
    ball.speedY = (ball.speedY + y * seconds) * drag
    ball.spin /= 1 + (0.8 + damping) * seconds
  }

  /**
   * Returns the contacts of all balls that may touch something within this frame. Contacts that existed before keep their
   * impulses.
   */
  #findContacts(seconds: number): Map<number, Contact> {
    const found = new Map<number, Contact>()
    const addContact = (ball: Ball, other: Ball | Wall | Shelf, key: number) =>
      found.set(key, this.#contacts.get(key) ?? new Contact(ball, other))
    const balls = Array.from(this.balls, (ball) => ({ ball, reach: reachOf(ball, seconds) }))
    balls.sort((a, b) => a.ball.x - a.reach - b.ball.x + b.reach)
    for (const [at, { ball, reach }] of balls.entries()) {
      for (let next = at + 1; next < balls.length; next++) {
        const { ball: other, reach: otherReach } = balls[next] as (typeof balls)[number]
        if (other.x - otherReach > ball.x + reach) break
        if (!mayTouch(ball, other, seconds)) continue
        const [first, second] = ball.id < other.id ? [ball, other] : [other, ball]
        addContact(first, second, first.id * 65_536 + second.id)
      }
      const { shelf } = this
      if (shelf && Math.abs(ball.y - shelf.y) < reach + shelf.radius)
        addContact(ball, shelf, ball.id * 65_536)
      for (const [n, wall] of this.#walls.entries()) {
        const distance = (ball.x - wall.x) * wall.inX + (ball.y - wall.y) * wall.inY
        if (distance < reach) addContact(ball, wall, ball.id * 65_536 + 65_535 - n)
      }
    }
    return found
  }

  /** Moves a ball back inside the outline when other balls have pressed it through a wall. */
  #keepInside(ball: Ball): void {
    for (const { x, y, inX, inY } of this.#walls) {
      const overlap = ball.radius - 0.5 - (ball.x - x) * inX - (ball.y - y) * inY
      if (overlap <= 0) continue
      ball.x += overlap * inX
      ball.y += overlap * inY
    }
  }
}

/** Returns the distance from a ball's centre within which it may touch something in this frame. */
const reachOf = ({ radius, speedX, speedY }: Ball, seconds: number): number =>
  radius + 1 + (Math.abs(speedX) + Math.abs(speedY)) * seconds

/**
 * Whether two balls may touch in this frame. Only their relative speed counts, since balls that fall side by side don't
 * approach each other.
 */
function mayTouch(ball: Ball, other: Ball, seconds: number): boolean {
  const dx = other.x - ball.x
  const dy = other.y - ball.y
  const approachSpeed = Math.abs(other.speedX - ball.speedX) + Math.abs(other.speedY - ball.speedY)
  return dx * dx + dy * dy < (ball.radius + other.radius + 1 + approachSpeed * seconds) ** 2
}

function wallsOf(outline: Outline): Wall[] {
  const [middleX, middleY] = middleOf(outline)
  return outline.map(([x, y], n) => {
    const [nextX, nextY] = outline[(n + 1) % outline.length] as Position
    const length = Math.hypot(nextX - x, nextY - y)
    const [inX, inY] = [(y - nextY) / length, (nextX - x) / length]
    const side = Math.sign((middleX - x) * inX + (middleY - y) * inY)
    return { x, y, inX: inX * side, inY: inY * side }
  })
}
