/**
 * Changes a list and lets the rows that the change has moved glide to their new places. It animates only `transform`, which
 * needs no layout.
 */
export function animateReflow(
  rows: () => Iterable<HTMLElement>,
  change: () => void,
  timing: KeyframeAnimationOptions,
): void {
  const oldTops = new Map(Array.from(rows(), (row) => [row, row.getBoundingClientRect().top]))
  change()
  let lastOffset = 0
  for (const row of rows()) {
    const { top } = row.getBoundingClientRect()
    // A new row moves in together with the row above it.
    const offset = (oldTops.get(row) ?? top + lastOffset) - top
    lastOffset = offset
    if (offset) row.animate([{ transform: `translateY(${offset}px)` }, { transform: 'none' }], timing)
  }
}
