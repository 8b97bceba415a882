import type { Ball } from './ball_world.ts'
import type { Spot } from './outline.ts'

/** Points a second. */
const growth = 50

/**
 * A ball that somebody presses grows until it bursts; one that was let go before gets back to its size. Answers whether
 * it has burst.
 */
export function swell(ball: Ball, seconds: number): boolean {
  const way = (ball.isPressed ? 2 : 1) * ball.size - ball.radius
  ball.radius += Math.sign(way) * Math.min(Math.abs(way), growth * seconds)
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
  /** Seconds. */
  left: number
}

/** What flies out of a ball that bursts. */
export const sparksOf = ({ mood, x, y }: Ball): Spark[] =>
  Array.from({ length: 16 }, () => ({
    mood,
    radius: 3 + 5 * Math.random(),
    angle: 0,
    x,
    y,
    speedX: 1000 * (Math.random() - 0.5),
    speedY: 1000 * (Math.random() - 0.7),
    left: 1.3,
  }))

export function moveSparks(spark: Spark, [pullX, pullY]: Spot, seconds: number): void {
  spark.speedX += pullX * seconds
  spark.speedY += pullY * seconds
  spark.x += spark.speedX * seconds
  spark.y += spark.speedY * seconds
  spark.left -= seconds
}
