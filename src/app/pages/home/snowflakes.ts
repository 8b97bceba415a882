/** A snowflake and its position in points. A larger `nearness` makes it larger and faster. */
export interface Snowflake {
  x: number
  y: number
  readonly nearness: number
}

interface Area {
  readonly width: number
  readonly height: number
}

export const flakeCount = 100

/** Diameter in points of the snowflakes that look nearest. */
const maxSize = 12
/** Speed in points per second of the snowflakes that look nearest. */
const maxSpeed = 280

export const flakeSize = ({ nearness }: Snowflake) => maxSize * nearness

/** Creates a snowflake at the vertical position `y`. Some snowflakes start beside the page and drift in. */
export function newFlake({ width }: Area, y: number): Snowflake {
  return { x: (Math.random() * 1.2 - 0.1) * width, y, nearness: 0.4 + Math.random() * 0.6 }
}

/** Returns a snowflake as it is `seconds` later. Once it has left the page at the bottom, a new one starts at the top. */
export function moveFlake(flake: Snowflake, seconds: number, area: Area): Snowflake {
  const y = flake.y + maxSpeed * flake.nearness ** 2 * seconds
  if (y > area.height) return newFlake(area, -maxSize)
  const sway = Math.sin(y / (180 + 120 * flake.nearness)) * 34 * flake.nearness
  return { ...flake, x: flake.x + sway * seconds, y }
}
