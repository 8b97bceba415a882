const longest = 8

/** Does something for each of very many things, in pieces so short that nobody who writes meanwhile notices. */
export async function inPieces<Item>(items: Iterable<Item>, work: (item: Item) => void): Promise<void> {
  let begin = performance.now()
  for (const item of items) {
    work(item)
    if (performance.now() - begin < longest) continue
    await new Promise(setImmediate)
    begin = performance.now()
  }
}
