import type { Ball } from './ball_world.ts'
import type { Position } from './outline.ts'

/** Speed at which the radius of a pressed or released ball changes, in CSS pixels per second. */
const growthSpeed = 50

/** Grows a ball while the user presses it, and shrinks it to its normal size after that. Returns whether it has burst. */
export function growOrShrink(ball: Ball, seconds: number): boolean {
  const difference = (ball.isPressed ? 2 : 1) * ball.size - ball.radius
  ball.radius += Math.sign(difference) * Math.min(Math.abs(difference), growthSpeed * seconds)
  return ball.radius >= 1.9 * ball.size
}

export interface Spark {
  readonly mood: string
  readonly radius: number
  readonly angle: number
  x: number
  y: number
  speedX: number
  speedY: number
  /** Time in s until this spark of a burst ball disappears. */
  timeLeft: number
}

/** Returns the sparks that fly out of a bursting ball. */
export const createSparks = ({ mood, x, y }: Ball): Spark[] =>
  Array.from({ length: 16 }, () => ({
    mood,
    radius: 3 + 5 * Math.random(),
    angle: 0,
    x,
    y,
    speedX: 1000 * (Math.random() - 0.5),
    speedY: 1000 * (Math.random() - 0.7),
    timeLeft: 1.3,
  }))

export function moveSpark(spark: Spark, [gravityX, gravityY]: Position, seconds: number): void {
  spark.speedX += gravityX * seconds
  spark.speedY += gravityY * seconds
  spark.x += spark.speedX * seconds
  spark.y += spark.speedY * seconds
  spark.timeLeft -= seconds
}
