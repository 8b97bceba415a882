export type Spot = readonly [x: number, y: number]

/** A closed line of points around the room that balls have, without its first point at the end. */
export type Outline = readonly Spot[]

export const box = (width: number, height: number): Outline => [
  [0, 0],
  [width, 0],
  [width, height],
  [0, height],
]

/** A box that is drawn: the stalks and tails of the balls, which stand out, end within it. */
export const frame = (width: number, height: number): Outline =>
  box(width - 16, height - 16).map(([x, y]) => [x + 8, y + 8])

/** Both bottles: the picture of the glass is as wide and high as the outline. */
export function bottle(width: number, height: number): Outline {
  const at = (x: number, y: number): Spot => [x * width, y * height]
  const corner = (from: Spot, middle: Spot, to: Spot) => [from, ...between(from, middle, to), to]
  return [
    ...corner(at(0.8, 0.99), at(0.91, 0.96), at(0.99, 0.86)),
    ...corner(at(0.99, 0.27), at(0.96, 0.2), at(0.9, 0.15)),
    ...corner(at(0.1, 0.15), at(0.04, 0.2), at(0.01, 0.27)),
    ...corner(at(0.01, 0.86), at(0.09, 0.96), at(0.2, 0.995)),
  ]
}

/** Ten points of the curve that goes through the middle one. */
function between(from: Spot, middle: Spot, to: Spot): Spot[] {
  return Array.from({ length: 10 }, (_, n) => {
    const t = (n + 1) / 11
    const along = (axis: 0 | 1) => {
      const control = 2 * middle[axis] - (from[axis] + to[axis]) / 2
      return (1 - t) ** 2 * from[axis] + 2 * (1 - t) * t * control + t ** 2 * to[axis]
    }
    return [along(0), along(1)]
  })
}

/** How far inside a point is, negative outside, and the nearest spot of the line. */
export function depthIn(outline: Outline, x: number, y: number): { depth: number; wall: Spot } {
  let isInside = false
  let nearest = Number.POSITIVE_INFINITY
  let wall: Spot = [x, y]
  let from = outline.at(-1) as Spot
  for (const to of outline) {
    const [dx, dy] = [to[0] - from[0], to[1] - from[1]]
    if (from[1] > y !== to[1] > y && x < (dx * (y - from[1])) / dy + from[0]) isInside = !isInside
    const share = ((x - from[0]) * dx + (y - from[1]) * dy) / (dx * dx + dy * dy)
    const t = Math.min(1, Math.max(0, share))
    const spot: Spot = [from[0] + t * dx, from[1] + t * dy]
    const distance = Math.hypot(x - spot[0], y - spot[1])
    if (distance < nearest) [nearest, wall] = [distance, spot]
    from = to
  }
  return { depth: isInside ? nearest : -nearest, wall }
}

export const areaOf = (outline: Outline): number =>
  Math.abs(
    outline.reduce((sum, [x, y], n) => {
      const [nextX, nextY] = outline[(n + 1) % outline.length] as Spot
      return sum + (x * nextY - nextX * y) / 2
    }, 0),
  )

/** The point itself, or one near it that is so deep inside. The outline must have no dents. */
export function movedInto(outline: Outline, [x, y]: Spot, least: number): Spot {
  const { depth, wall } = depthIn(outline, x, y)
  if (depth >= least) return [x, y]
  const middle = middleOf(outline)
  const [dx, dy] = [middle[0] - wall[0], middle[1] - wall[1]]
  const share = least / Math.hypot(dx, dy)
  return [wall[0] + dx * share, wall[1] + dy * share]
}

export const middleOf = (outline: Outline): Spot => [
  outline.reduce((sum, [x]) => sum + x, 0) / outline.length,
  outline.reduce((sum, [, y]) => sum + y, 0) / outline.length,
]

/** A line that lies in the room, as thick as twice its radius, with round ends: balls come to rest on it. */
export interface Shelf {
  readonly left: number
  readonly right: number
  readonly y: number
  readonly radius: number
}

/** Where it is nearest to something at `x`. */
export const nearestOn = ({ left, right }: Shelf, x: number): number => Math.min(right, Math.max(left, x))
