import { expect } from 'vitest'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'

/**
 * Returns which part of their area in the sidebar the mood balls cover, in thousandths, and a position on a ball that lies on
 * the ground.
 */
function measureBalls({ page }: Person) {
  const balls = page.getByRole('navigation').getByRole('img', { name: 'Mood balls' }).locator('canvas')
  return balls.evaluate((canvas: HTMLCanvasElement) => {
    const { width, height, clientWidth } = canvas
    const ratio = width / clientWidth
    const ground = Math.round(height - 12 * ratio)
    const copy = new OffscreenCanvas(width, height).getContext('2d')
    copy?.drawImage(canvas, 0, 0)
    const { data } = copy?.getImageData(0, 0, width, height) ?? { data: [] }
    const isDrawn = (x: number, y: number) => (data[4 * (y * width + x) + 3] ?? 0) > 200
    let count = 0
    for (let y = 0; y < height; y++) for (let x = 0; x < width; x++) count += Number(isDrawn(x, y))
    const right = Array.from({ length: width }, (_, x) => x).findLast((x) => isDrawn(x, ground)) ?? 0
    const ballPosition = [right / ratio - 8, ground / ratio] as const
    return { covered: (1000 * count) / width / height, ballPosition }
  })
}

/** Waits until the mood balls rest, and returns the same values as `measureBalls`. */
async function measureBallsAtRest(person: Person) {
  let last = await measureBalls(person)
  const isStill = async () => {
    await person.waits(200)
    const { covered } = last
    last = await measureBalls(person)
    return last.covered > 0 && Math.abs(last.covered - covered) < 0.05
  }
  await expect.poll(isStill).toBe(true)
  return last
}

test('the sidebar shows the month’s mood balls, dragging the avatar adds more, and they can be switched off', async ({
  person,
}) => {
  const { page } = person
  await person.taps('Sidebar')
  const { covered } = await measureBallsAtRest(person)
  for (let drop = 0; drop < 3; drop++) {
    await person.drags([60, 64], [160, 240])
    await person.waits(400)
  }
  const shaken = await measureBallsAtRest(person)
  expect(shaken.covered).toBeGreaterThan(covered * 1.5)

  // Dragging a mood ball must move the ball, not the sidebar.
  await person.drags(shaken.ballPosition, [20, shaken.ballPosition[1] - 60])
  await page.getByRole('button', { name: 'Settings' }).click()
  await person.taps('Appearance')
  await person.taps('Mood bubble display mode')
  await person.sees('One mood for multiple diaries')
  await person.taps('Show monthly mood bubbles')
  await person.seesNoMore('Mood bubble display mode')
  for (const _ of ['appearance', 'settings']) await person.goesBack()
  await page.getByRole('button', { name: 'Settings' }).waitFor()
  expect(await page.getByRole('img', { name: 'Mood balls' }).count()).toBe(0)
})
