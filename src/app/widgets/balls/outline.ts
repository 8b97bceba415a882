export type Position = readonly [x: number, y: number]

/** Corners of the closed polygon in which the balls move. The first corner isn't repeated at the end. */
export type Outline = readonly Position[]

export const boxOutline = (width: number, height: number): Outline => [
  [0, 0],
  [width, 0],
  [width, height],
  [0, height],
]

/**
 * Returns an outline with a margin of 8 CSS pixels, for a view with a visible border. The pictures on the balls are slightly
 * larger than the balls and would cross the border.
 */
export const framedOutline = (width: number, height: number): Outline =>
  boxOutline(width - 16, height - 16).map(([x, y]) => [x + 8, y + 8])

/**
 * Returns the outline of the inside of a bottle with balls. The bottle's picture is exactly as wide and high as this outline.
 */
export function bottleOutline(width: number, height: number): Outline {
  const at = (x: number, y: number): Position => [x * width, y * height]
  const corner = (from: Position, middle: Position, to: Position) => [
    from,
    ...curveThrough(from, middle, to),
    to,
  ]
  return [
    ...corner(at(0.8, 0.99), at(0.91, 0.96), at(0.99, 0.86)),
    ...corner(at(0.99, 0.27), at(0.96, 0.2), at(0.9, 0.15)),
    ...corner(at(0.1, 0.15), at(0.04, 0.2), at(0.01, 0.27)),
    ...corner(at(0.01, 0.86), at(0.09, 0.96), at(0.2, 0.995)),
  ]
}

/** Returns ten points on the curve from `from` through `middle` to `to`. */
function curveThrough(from: Position, middle: Position, to: Position): Position[] {
  return Array.from({ length: 10 }, (_, n) => {
    const t = (n + 1) / 11
    const coordinate = (axis: 0 | 1) => {
      const control = 2 * middle[axis] - (from[axis] + to[axis]) / 2
      return (1 - t) ** 2 * from[axis] + 2 * (1 - t) * t * control + t ** 2 * to[axis]
    }
    return [coordinate(0), coordinate(1)]
  })
}

/**
 * Returns how far inside the outline a point is, or a negative number if it is outside, and the nearest point of the outline.
 */
export function depthAt(outline: Outline, x: number, y: number): { depth: number; wall: Position } {
  let isInside = false
  let nearest = Number.POSITIVE_INFINITY
  let wall: Position = [x, y]
  let from = outline.at(-1) as Position
  for (const to of outline) {
    const [dx, dy] = [to[0] - from[0], to[1] - from[1]]
    if (from[1] > y !== to[1] > y && x < (dx * (y - from[1])) / dy + from[0]) isInside = !isInside
    const share = ((x - from[0]) * dx + (y - from[1]) * dy) / (dx * dx + dy * dy)
    const t = Math.min(1, Math.max(0, share))
    const point: Position = [from[0] + t * dx, from[1] + t * dy]
    const distance = Math.hypot(x - point[0], y - point[1])
    if (distance < nearest) [nearest, wall] = [distance, point]
    from = to
  }
  return { depth: isInside ? nearest : -nearest, wall }
}

export const areaOf = (outline: Outline): number =>
  Math.abs(
    outline.reduce((sum, [x, y], n) => {
      const [nextX, nextY] = outline[(n + 1) % outline.length] as Position
      return sum + (x * nextY - nextX * y) / 2
    }, 0),
  )

/** Returns the position itself, or the nearest one that is about `margin` inside the outline. The outline must be convex. */
export function moveInside(outline: Outline, [x, y]: Position, margin: number): Position {
  const { depth, wall } = depthAt(outline, x, y)
  if (depth >= margin) return [x, y]
  const middle = middleOf(outline)
  const [dx, dy] = [middle[0] - wall[0], middle[1] - wall[1]]
  const share = margin / Math.hypot(dx, dy)
  return [wall[0] + dx * share, wall[1] + dy * share]
}

export const middleOf = (outline: Outline): Position => [
  outline.reduce((sum, [x]) => sum + x, 0) / outline.length,
  outline.reduce((sum, [, y]) => sum + y, 0) / outline.length,
]

/** A horizontal bar with round ends, on which balls can come to rest. Its thickness is twice its radius. */
export interface Shelf {
  readonly left: number
  readonly right: number
  readonly y: number
  readonly radius: number
}

/** Returns the x of the point on the shelf's centre line that is nearest to `x`. */
export const nearestOnShelf = ({ left, right }: Shelf, x: number): number =>
  Math.min(right, Math.max(left, x))
