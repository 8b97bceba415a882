import { createYield } from './create_yield.ts'

/** Does something for each of very many things, in pieces so short that nobody who writes meanwhile notices. */
export async function forEachYielding<Item>(
  items: Iterable<Item>,
  work: (item: Item) => void,
): Promise<void> {
  const breath = createYield()
  for (const item of items) {
    work(item)
    const pause = breath()
    // To wait for nothing takes its time too, where there are fifty thousand.
    if (pause) await pause
  }
}
