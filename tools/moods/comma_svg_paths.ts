interface CommaShape {
  readonly centre: readonly [number, number]
  readonly radius: number
  /** Radii of three circles in a comma: its head, the hollow below the head, and the end of the tail. */
  readonly head: number
  readonly hollow: number
  readonly tail: number
  /**
   * Angles in degrees: the direction of the comma's head from the centre (0 is up), and of the hollow from the head (0 is
   * down).
   */
  readonly lean: number
  readonly hang: number
}

type Point = readonly [number, number]

/** Returns the point at an angle, clockwise from the top in degrees, and at a distance from the origin. */
const at = (degrees: number, radius: number): Point => {
  const angle = (degrees * Math.PI) / 180
  return [radius * Math.sin(angle), -radius * Math.cos(angle)]
}
const add = ([a, b]: Point, [c, d]: Point): Point => [a + c, b + d]
const rounded = (value: number) => Number(value.toFixed(2))

/**
 * Returns the app's comma as SVG paths. It consists of three circles: the head touches the large circle from inside, and the
 * hollow touches the head from below and cuts the tail out of the large circle.
 */
export function createCommaSvgPaths({ centre, radius, head, hollow, tail, lean, hang }: CommaShape) {
  const write = (point: Point) => add(centre, point).map(rounded).join(' ')
  const arc = (r: number, sweep: 0 | 1, to: Point) => `A${r} ${r} 0 0 ${sweep} ${write(to)}`
  const top = at(lean, radius)
  const headCentre = at(lean, radius - head)
  const hollowCentre = add(headCentre, at(180 + hang, head + hollow))
  const neck = add(headCentre, at(180 + hang, head))

  // The end of the comma's tail is a circle that touches the large circle from inside and the hollow from outside.
  const distance = Math.hypot(...hollowCentre)
  const [inner, outer] = [radius - tail, hollow + tail]
  const along = (inner ** 2 - outer ** 2 + distance ** 2) / (2 * distance)
  const across = Math.sqrt(inner ** 2 - along ** 2)
  const [u, v] = [hollowCentre[0] / distance, hollowCentre[1] / distance]
  const end: Point = [u * along + v * across, v * along - u * across]

  const outside: Point = [(end[0] * radius) / inner, (end[1] * radius) / inner]
  const inside: Point = add(hollowCentre, [
    ((end[0] - hollowCentre[0]) * hollow) / outer,
    ((end[1] - hollowCentre[1]) * hollow) / outer,
  ])
  const right = arc(radius, 1, at(lean + 90, radius)) + arc(radius, 1, outside)
  const run = `M${write(top)}${right}${arc(tail, 1, inside)}${arc(hollow, 0, neck)}`
  return {
    whole: `${run}${arc(head, 1, add(headCentre, at(lean - 90, head)))}${arc(head, 1, top)}Z`,
    /** The part of the comma beside its head. */
    tail: `${run}${arc(head, 0, add(headCentre, at(lean + 90, head)))}${arc(head, 0, top)}Z`,
  }
}
