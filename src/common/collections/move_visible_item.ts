/**
 * Moves one item of a list in which some items are hidden. Hidden items keep their positions. Both positions, old and new,
 * count only visible items, and the new one counts them without the moved item.
 */
export function moveVisibleItem<Item>(
  items: readonly Item[],
  isVisible: (item: Item) => boolean,
  [from, to]: readonly [from: number, to: number],
): Item[] {
  const visible = items.filter(isVisible)
  visible.splice(to, 0, ...visible.splice(from, 1))
  return items.map((item) => (isVisible(item) ? (visible.shift() as Item) : item))
}
