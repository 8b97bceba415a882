/**
 * Returns the pages and dialogs to render: all open ones, and between them closed ones that are still moving out. Returns the
 * array `drawn` itself if nothing has changed.
 */
export function includeExitingLayers<Item>(drawn: readonly Item[], open: readonly Item[]): readonly Item[] {
  const next = [...open]
  for (const [index, item] of drawn.entries()) {
    if (next.includes(item)) continue
    const below = drawn[index - 1]
    next.splice(below === undefined ? 0 : next.indexOf(below) + 1, 0, item)
  }
  const isSame = next.length === drawn.length && next.every((item, index) => item === drawn[index])
  return isSame ? drawn : next
}
