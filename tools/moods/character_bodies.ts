import { createCommaSvgPaths } from './comma_svg_paths.ts'

export interface CharacterBody {
  readonly shape: string
  /** SVG path of the part of the body that is drawn darker. */
  readonly shade: string
  readonly stem?: string
  readonly light: string
  readonly dark: string
  readonly ink: string
  readonly cheeks: string
  /**
   * How strongly the opacity of the red cheeks follows their `strength`, from 0 to 1. On a green body, transparent red would
   * look muddy.
   */
  readonly cheekTransparency: number
  /** SVG transform that places the face on the body. Faces are drawn on a grid of 64 × 64. */
  readonly face: string
}

const commaShape = createCommaSvgPaths({
  centre: [28.5, 32],
  radius: 30,
  head: 24,
  hollow: 9,
  tail: 2.4,
  lean: 10,
  hang: 14,
})

type Corner = readonly [x: number, y: number, roundness: number]

/** Right half of a maple leaf with five lobes. The notches are shallow, so that the face has enough room. */
const rightHalf: readonly Corner[] = [
  [32, 0, 6],
  [40, 13.5, 4],
  [57, 9, 7],
  [54.5, 26, 4],
  [63, 38.5, 7],
  [49.5, 45, 5],
  [43.5, 54, 6],
  [32, 53.5, 4],
]
const leftHalf = rightHalf
  .slice(1, -1)
  .reverse()
  .map(([x, y, roundness]): Corner => [64 - x, y, roundness])

export const characterBodies = {
  g: {
    shape: commaShape.whole,
    shade: commaShape.tail,
    light: '#a8e2b4',
    dark: '#5bb680',
    ink: '#12382a',
    cheeks: '#ff9f85',
    cheekTransparency: 0.5,
    face: 'translate(31.6 31) scale(1.05) translate(-32 -36.5)',
  },
  o: {
    shape: withRoundCorners([...rightHalf, ...leftHalf]),
    shade: 'M32 0H64V64H32Z',
    stem: 'M32 52C32 57 32.5 59.5 34.5 62',
    light: '#ffb45e',
    dark: '#f58a35',
    ink: '#4a1c0c',
    cheeks: '#e2401f',
    cheekTransparency: 1,
    face: 'translate(32 34.5) scale(1.08) translate(-32 -36.5)',
  },
} as const satisfies Record<string, CharacterBody>

function withRoundCorners(corners: readonly Corner[]): string {
  const towards = ([x, y, roundness]: Corner, [otherX, otherY]: Corner) => {
    const distance = Math.hypot(otherX - x, otherY - y)
    const fraction = Math.min(roundness, distance / 2) / distance
    return `${(x + (otherX - x) * fraction).toFixed(2)} ${(y + (otherY - y) * fraction).toFixed(2)}`
  }
  const parts = corners.map((corner, index) => {
    const before = corners.at(index - 1) ?? corner
    const after = corners[(index + 1) % corners.length] ?? corner
    return `${towards(corner, before)}Q${corner[0]} ${corner[1]} ${towards(corner, after)}`
  })
  return `M${parts.join('L')}Z`
}
