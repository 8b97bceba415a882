/** Returns the median duration of a task in ms. */
export async function medianDuration(task: () => unknown, times = 2000): Promise<number> {
  const durations: number[] = []
  for (let i = 0; i < times; i++) {
    const start = performance.now()
    // Awaiting works for plain functions too, and keeps the runs from overlapping.
    await task()
    durations.push(performance.now() - start)
  }
  return medianOf(durations)
}

/**
 * Sorts a copy. An even count takes the upper of the two middle values, so 1, 2, 3, 4 gives 3, and
 * an empty list gives 0.
 */
export const medianOf = (durations: readonly number[]): number =>
  durations.toSorted((a, b) => a - b)[durations.length >> 1] ?? 0

export const printTime = (label: string, milliseconds: number) =>
  console.log(`${label}: ${Math.round(milliseconds)} ms`)

export function printComparison(label: string, time: number, baseline: number, baselineName: string): void {
  const ratio = (time / baseline).toFixed(1)
  console.log(`${label}: ${time.toFixed(3)} ms, ${ratio} times ${baselineName} (${baseline.toFixed(3)} ms)`)
}
