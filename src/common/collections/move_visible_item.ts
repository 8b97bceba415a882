/**
 * Moves one item among those that somebody sees; all others keep their places. Both positions count what is seen, the
 * new one after the item was taken out.
 */
export function moveVisibleItem<Item>(
  items: readonly Item[],
  isSeen: (item: Item) => boolean,
  [from, to]: readonly [from: number, to: number],
): Item[] {
  const seen = items.filter(isSeen)
  seen.splice(to, 0, ...seen.splice(from, 1))
  return items.map((item) => (isSeen(item) ? (seen.shift() as Item) : item))
}
