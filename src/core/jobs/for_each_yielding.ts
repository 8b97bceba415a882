import { createYield } from './create_yield.ts'

/** Calls `work` for each item, and regularly lets other tasks run, so that a long loop doesn't block the process. */
export async function forEachYielding<Item>(
  items: Iterable<Item>,
  work: (item: Item) => void,
): Promise<void> {
  const yieldIfNeeded = createYield()
  for (const item of items) {
    work(item)
    const pause = yieldIfNeeded()
    // Awaiting `undefined` each time would be slow for 50,000 items.
    if (pause) await pause
  }
}
