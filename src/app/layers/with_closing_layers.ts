/**
 * What is to be drawn: all that is open, and between it what was drawn before and is on its way out.
 * Answers the same list when nothing has changed.
 */
export function withClosingLayers<Item>(drawn: readonly Item[], open: readonly Item[]): readonly Item[] {
  const next = [...open]
  for (const [index, item] of drawn.entries()) {
    if (next.includes(item)) continue
    const below = drawn[index - 1]
    next.splice(below === undefined ? 0 : next.indexOf(below) + 1, 0, item)
  }
  const isSame = next.length === drawn.length && next.every((item, index) => item === drawn[index])
  return isSame ? drawn : next
}
