/**
 * Moves one item among the visible ones; hidden items keep their positions. Both positions count only visible items, and the
 * new one counts them without the moved item.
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
