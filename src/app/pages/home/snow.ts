/** One flake, in points of the page. What is larger is nearer, and falls faster. */
export interface Flake {
  x: number
  y: number
  readonly nearness: number
}

interface Sky {
  readonly width: number
  readonly height: number
}

export const flakeCount = 100

/** Of the nearest flake. */
const largest = 12
/** Points in a second. */
const fastest = 280

export const sizeOf = ({ nearness }: Flake) => largest * nearness

/** Some begin beside the page: the wind brings them in. */
export function newFlake({ width }: Sky, y: number): Flake {
  return { x: (Math.random() * 1.2 - 0.1) * width, y, nearness: 0.4 + Math.random() * 0.6 }
}

/** The flake a little later. Below the page it is another one, above it. */
export function moveFlake(flake: Flake, seconds: number, sky: Sky): Flake {
  const y = flake.y + fastest * flake.nearness ** 2 * seconds
  if (y > sky.height) return newFlake(sky, -largest)
  const sway = Math.sin(y / (180 + 120 * flake.nearness)) * 34 * flake.nearness
  return { ...flake, x: flake.x + sway * seconds, y }
}
