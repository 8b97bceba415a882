/** Lets the rows that a change moves glide to their new places, without laying the page out again on the way. */
export function animateReflow(
  rows: () => Iterable<HTMLElement>,
  change: () => void,
  timing: KeyframeAnimationOptions,
): void {
  const before = new Map(Array.from(rows(), (row) => [row, row.getBoundingClientRect().top]))
  change()
  let last = 0
  for (const row of rows()) {
    const { top } = row.getBoundingClientRect()
    // A row that was not there yet comes with those above it.
    const way = (before.get(row) ?? top + last) - top
    last = way
    if (way) row.animate([{ transform: `translateY(${way}px)` }, { transform: 'none' }], timing)
  }
}
