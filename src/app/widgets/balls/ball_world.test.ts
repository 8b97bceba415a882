import { expect, test } from 'vitest'
import { type Ball, BallWorld } from './ball_world.ts'
import { bottleOutline, depthAt } from './outline.ts'
import { startingPositions } from './starting_positions.ts'

test('balls stay inside the bottle while they are thrown around, and come to rest afterwards', () => {
  const glass = bottleOutline(326, 412)
  const world = new BallWorld(glass)
  for (const place of startingPositions(62, 18, glass)) world.add('smile', 18 - 2 * Math.random(), ...place)
  const balls = [...world.balls]
  expect(balls).toHaveLength(62)
  const isInside = ({ x, y, radius }: Ball) => depthAt(glass, x, y).depth > radius - 1
  for (let frame = 0; frame < 2000; frame++) {
    const any = () => 1200 * (Math.random() - 0.5)
    if (frame % 9 === 0) world.gravity = [10 * any(), 10 * any()]
    if (frame % 40 === 39) world.release()
    else world.drag(balls[Math.floor(frame / 40)] as Ball, any(), any())
    world.step(1 / 60)
    expect(balls.every(isInside)).toBe(true)
  }
  world.release()
  world.gravity = [0, 2000]
  let seconds = 0
  for (; world.step(1 / 60); seconds += 1 / 60) expect(seconds).toBeLessThan(6)
})
