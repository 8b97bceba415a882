const atOnce = 1000

/** Does something for each of very many things, in pieces so short that nobody who writes meanwhile notices. */
export async function inPieces<Item>(items: Iterable<Item>, work: (item: Item) => void): Promise<void> {
  let count = 0
  for (const item of items) {
    work(item)
    if (++count % atOnce === 0) await new Promise(setImmediate)
  }
}
