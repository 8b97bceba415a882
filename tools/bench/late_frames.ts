/*
 * Records the time of each animation frame in the page while an action runs, then judges the gaps
 * between them. The list lives on `window`, because the calls that start and end the recording
 * share nothing else.
 */
import type { Page } from 'playwright-core'

/** Prints how many animation frames were late while `action` ran. */
export async function printLateFrames(
  page: Page,
  label: string,
  action: () => Promise<unknown>,
): Promise<void> {
  await page.evaluate(() => {
    const frames: number[] = []
    const count = (time: number) => {
      frames.push(time)
      // Deleting or replacing the list ends this loop.
      if (window.frameTimes === frames) requestAnimationFrame(count)
    }
    window.frameTimes = frames
    requestAnimationFrame(count)
  })
  await action()
  const frames = await page.evaluate(() => {
    const frames = window.frameTimes ?? []
    delete window.frameTimes
    return frames
  })
  // The times 0, 16 and 66 give the gaps 16 and 50, so 50.0 % of 2 frames were late.
  const gaps = frames.slice(1).map((time, index) => time - (frames[index] ?? 0))
  const late = gaps.filter((gap) => gap > 34).length / gaps.length
  console.log(`${label}: ${(100 * late).toFixed(1)} % of ${gaps.length} frames were late`)
}

declare global {
  interface Window {
    frameTimes?: number[]
  }
}
