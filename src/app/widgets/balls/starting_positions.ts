import { depthAt, nearestOnShelf, type Outline, type Position, type Shelf } from './outline.ts'

/**
 * Returns where `count` balls start to fall: in rows from the top, without overlap, because overlapping balls would fly apart.
 * There are fewer positions if not all balls fit. `above` is the fraction of the height, from the top, in which no ball starts.
 */
export function startingPositions(
  count: number,
  radius: number,
  outline: Outline,
  shelf?: Shelf,
  above = 0,
): Position[] {
  const touchesShelf = (x: number, y: number) =>
    shelf && Math.hypot(x - nearestOnShelf(shelf, x), y - shelf.y) < radius + shelf.radius
  const [left, right] = [0, 1].map((end) => edge(outline, 0, end)) as [number, number]
  const [highest, bottom] = [0, 1].map((end) => edge(outline, 1, end)) as [number, number]
  const top = highest + above * (bottom - highest)
  const spacing = 2 * radius + 0.5
  const positions: Position[] = []
  for (let row = 0, y = top + radius; y <= bottom - radius; row++, y = top + radius + row * spacing * 0.87) {
    for (let x = left + radius + (row % 2 ? spacing / 2 : 0); x <= right - radius; x += spacing) {
      if (depthAt(outline, x, y).depth >= radius - 0.01 && !touchesShelf(x, y)) positions.push([x, y])
    }
  }
  // Moves each ball by a small random distance. Exactly aligned balls would come to rest in columns.
  return positions.slice(0, count).map(([x, y]) => [x + (Math.random() - 0.5) * 0.4, y])
}

const edge = (outline: Outline, axis: 0 | 1, end: number): number =>
  (end ? Math.max : Math.min)(...outline.map((point) => point[axis]))
