import { depthIn, nearestOn, type Outline, type Shelf, type Spot } from './outline.ts'

/**
 * Where so many balls begin to fall: side by side from the top, each with room of its own, since those that begin in one
 * another burst apart. As many as there is room for; the others are left out. `above` is the share of the height in which
 * none begins.
 */
export function startingPositions(
  count: number,
  radius: number,
  outline: Outline,
  shelf?: Shelf,
  above = 0,
): Spot[] {
  const isOnShelf = (x: number, y: number) =>
    shelf && Math.hypot(x - nearestOn(shelf, x), y - shelf.y) < radius + shelf.radius
  const [left, right] = [0, 1].map((end) => edge(outline, 0, end)) as [number, number]
  const [highest, bottom] = [0, 1].map((end) => edge(outline, 1, end)) as [number, number]
  const top = highest + above * (bottom - highest)
  const wide = 2 * radius + 0.5
  const places: Spot[] = []
  for (let row = 0, y = top + radius; y <= bottom - radius; row++, y = top + radius + row * wide * 0.87) {
    for (let x = left + radius + (row % 2 ? wide / 2 : 0); x <= right - radius; x += wide) {
      if (depthIn(outline, x, y).depth >= radius - 0.01 && !isOnShelf(x, y)) places.push([x, y])
    }
  }
  // Not quite in line, else they would come to stand in columns.
  return places.slice(0, count).map(([x, y]) => [x + (Math.random() - 0.5) * 0.4, y])
}

const edge = (outline: Outline, axis: 0 | 1, end: number): number =>
  (end ? Math.max : Math.min)(...outline.map((point) => point[axis]))
