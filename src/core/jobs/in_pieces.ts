import { newBreath } from './breath.ts'

/** Does something for each of very many things, in pieces so short that nobody who writes meanwhile notices. */
export async function inPieces<Item>(items: Iterable<Item>, work: (item: Item) => void): Promise<void> {
  const breath = newBreath()
  for (const item of items) {
    work(item)
    const pause = breath()
    // To wait for nothing takes its time too, where there are fifty thousand.
    if (pause) await pause
  }
}
