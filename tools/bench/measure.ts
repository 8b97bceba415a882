/** Returns the median duration of a task in ms. */
export async function median(task: () => unknown, times = 2000): Promise<number> {
  const durations: number[] = []
  for (let i = 0; i < times; i++) {
    const start = performance.now()
    await task()
    durations.push(performance.now() - start)
  }
  return middle(durations)
}

export const middle = (durations: readonly number[]): number =>
  durations.toSorted((a, b) => a - b)[durations.length >> 1] ?? 0

export function report(what: string, taken: number, bare: number, bareName: string): void {
  const ratio = (taken / bare).toFixed(1)
  console.log(`${what}: ${taken.toFixed(3)} ms, ${ratio} times ${bareName} (${bare.toFixed(3)} ms)`)
}
