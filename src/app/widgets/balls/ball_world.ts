import { Contact, type Round, type Wall } from './contact.ts'
import { middleOf, movedInto, type Outline, type Shelf, type Spot } from './outline.ts'

export interface Ball extends Round {
  readonly mood: string
  /** The radius that it has when nobody presses it. */
  readonly size: number
  isPressed: boolean
}

/** Points a second: who is slower than that lies still. */
const still = 5
/** So many seconds all have to lie still. */
const rest = 0.4

/**
 * The world moves on in short steps: that does more for a pile than to work longer on each. All are of one length, since
 * the balls remember how hard they pressed in the last one.
 */
const moment = 1 / 240

/** Balls that fall, roll and come to rest within an outline without dents. All places and sizes are in points. */
export class BallWorld {
  readonly balls = new Set<Ball>()
  readonly outline: Outline
  readonly shelf: Shelf | undefined
  readonly #walls: readonly Wall[]
  #contacts = new Map<number, Contact>()
  #pull: Spot = [0, 2000]
  #held: { ball: Ball; x: number; y: number } | undefined
  #count = 0
  /** Time that has gone by and isn't shown yet. */
  #owed = 0
  #sinceStirred = 0
  #sinceStill = 0

  constructor(outline: Outline, shelf?: Shelf) {
    this.outline = outline
    this.shelf = shelf
    this.#walls = wallsOf(outline)
  }

  add(mood: string, size: number, x: number, y: number): void {
    const atRest = { angle: 0, speedX: 0, speedY: 0, spin: 0, isPressed: false }
    this.balls.add({ id: this.#count++, mood, size, radius: size, x, y, ...atRest })
    this.stir()
  }

  remove(ball: Ball): void {
    if (this.#held?.ball === ball) this.#held = undefined
    this.balls.delete(ball)
    this.stir()
  }

  /** Which way is down, and how strongly. */
  get gravity(): Spot {
    return this.#pull
  }

  set gravity(pull: Spot) {
    this.#pull = pull
    this.stir()
  }

  ballAt(x: number, y: number): Ball | undefined {
    return [...this.balls].findLast((ball) => Math.hypot(ball.x - x, ball.y - y) <= ball.radius)
  }

  /** Takes a ball, or carries it on. It follows the finger until it is let go, and then flies on. */
  carry(ball: Ball, x: number, y: number): void {
    // A finger may leave the glass, and the ball would press against it.
    const [nearX, nearY] = movedInto(this.outline, [x, y], ball.radius)
    this.#held = { ball, x: nearX, y: nearY }
    this.stir()
  }

  get isCarried(): boolean {
    return this.#held !== undefined
  }

  letGo(): void {
    this.#held = undefined
    this.stir()
  }

  /** Answers whether anything still moves. If not, nothing will until somebody stirs the balls. */
  step(seconds: number): boolean {
    this.#owed += seconds
    const moments = Math.round(this.#owed / moment)
    this.#owed -= moments * moment
    this.#contacts = this.#findContacts(moments * moment)
    const contacts = [...this.#contacts.values()]
    for (const contact of contacts) contact.measure()
    // They tire: a pile would otherwise creep on for half a minute.
    const tired = Math.max(0, this.#sinceStirred - 1.5) ** 2
    for (let n = 0; n < moments; n++) {
      for (const ball of this.balls) this.#fall(ball, moment, tired)
      for (const contact of contacts) contact.hold()
      for (const contact of contacts) contact.solve(moment, true)
      for (const ball of this.balls) {
        ball.x += ball.speedX * moment
        ball.y += ball.speedY * moment
        ball.angle += ball.spin * moment
      }
      for (const contact of contacts) {
        contact.measure()
        contact.solve(moment, false)
      }
    }
    let fastest = 0
    for (const ball of this.balls) {
      this.#keepInside(ball)
      fastest = Math.max(fastest, Math.hypot(ball.speedX, ball.speedY))
    }
    this.#sinceStirred += seconds
    this.#sinceStill = fastest < still ? this.#sinceStill + seconds : 0
    return this.#sinceStill < rest
  }

  stir(): void {
    this.#sinceStirred = this.#sinceStill = 0
  }

  #fall(ball: Ball, seconds: number, tired: number): void {
    let [x, y] = this.#pull
    if (this.#held?.ball === ball) {
      // A spring between finger and ball, too weak to press others through each other.
      x += (this.#held.x - ball.x) * 1400 - ball.speedX * 60
      y += (this.#held.y - ball.y) * 1400 - ball.speedY * 60
      const most = Math.min(1, 20_000 / Math.hypot(x, y))
      x *= most
      y *= most
    }
    const slower = 1 / (1 + (0.5 + tired) * seconds)
    ball.speedX = (ball.speedX + x * seconds) * slower
    ball.speedY = (ball.speedY + y * seconds) * slower
    ball.spin /= 1 + (0.8 + tired) * seconds
  }

  /** All that are near enough to touch within this frame. Those that touched before go on pressing as they did. */
  #findContacts(seconds: number): Map<number, Contact> {
    const found = new Map<number, Contact>()
    const keep = (ball: Ball, other: Ball | Wall | Shelf, key: number) =>
      found.set(key, this.#contacts.get(key) ?? new Contact(ball, other))
    const balls = Array.from(this.balls, (ball) => ({ ball, reach: reachOf(ball, seconds) }))
    balls.sort((a, b) => a.ball.x - a.reach - b.ball.x + b.reach)
    for (const [at, { ball, reach }] of balls.entries()) {
      for (let next = at + 1; next < balls.length; next++) {
        const { ball: other, reach: otherReach } = balls[next] as (typeof balls)[number]
        if (other.x - otherReach > ball.x + reach) break
        if (!mayTouch(ball, other, seconds)) continue
        const [first, second] = ball.id < other.id ? [ball, other] : [other, ball]
        keep(first, second, first.id * 65_536 + second.id)
      }
      const { shelf } = this
      if (shelf && Math.abs(ball.y - shelf.y) < reach + shelf.radius) keep(ball, shelf, ball.id * 65_536)
      for (const [n, wall] of this.#walls.entries()) {
        const distance = (ball.x - wall.x) * wall.inX + (ball.y - wall.y) * wall.inY
        if (distance < reach) keep(ball, wall, ball.id * 65_536 + 65_535 - n)
      }
    }
    return found
  }

  /** Whatever presses on a ball, the glass holds. */
  #keepInside(ball: Ball): void {
    for (const { x, y, inX, inY } of this.#walls) {
      const lack = ball.radius - 0.5 - (ball.x - x) * inX - (ball.y - y) * inY
      if (lack <= 0) continue
      ball.x += lack * inX
      ball.y += lack * inY
    }
  }
}

/** How far from its middle a ball may touch something within a frame. */
const reachOf = ({ radius, speedX, speedY }: Ball, seconds: number): number =>
  radius + 1 + (Math.abs(speedX) + Math.abs(speedY)) * seconds

/** Balls that fall side by side do not near each other, however fast they are. */
function mayTouch(ball: Ball, other: Ball, seconds: number): boolean {
  const dx = other.x - ball.x
  const dy = other.y - ball.y
  const nearing = Math.abs(other.speedX - ball.speedX) + Math.abs(other.speedY - ball.speedY)
  return dx * dx + dy * dy < (ball.radius + other.radius + 1 + nearing * seconds) ** 2
}

function wallsOf(outline: Outline): Wall[] {
  const [middleX, middleY] = middleOf(outline)
  return outline.map(([x, y], n) => {
    const [nextX, nextY] = outline[(n + 1) % outline.length] as Spot
    const length = Math.hypot(nextX - x, nextY - y)
    const [inX, inY] = [(y - nextY) / length, (nextX - x) / length]
    const side = Math.sign((middleX - x) * inX + (middleY - y) * inY)
    return { x, y, inX: inX * side, inY: inY * side }
  })
}
