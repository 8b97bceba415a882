/*
 * Builds the SVG fragments from which mood faces are put together. Small helpers return strokes,
 * ellipses, hearts and stars as strings, and the eyes, mouths, brows and extras are made from them
 * once, when the module loads. `cheeks` is a function instead, because its colour and opacity come
 * from the body. All fragments share one grid, so a face is simply their concatenation, in which
 * later fragments cover earlier ones.
 */
import type { CharacterBody } from './character_bodies.ts'

// Parts of mood faces as SVG on a grid of 64 × 64: the eyes are at y = 31, the mouth is around (32, 41). They are drawn in
// `currentColor`.

const [left, right] = [21.5, 42.5]
/**
 * Calls `draw` with the centre of each eye, 21.5 and then 42.5, and joins the results. `draw` may
 * return elements or bare path data: `line(onBothSides(arcUp))` makes a single path with two
 * subpaths.
 */
const onBothSides = (draw: (x: number) => string) => draw(left) + draw(right)

const blue = '#6cc3ee'
const red = '#e5371b'
const tongue = '#f4755a'
const yellow = '#ffe27a'

interface Pen {
  readonly width?: number
  readonly colour?: string
}

/**
 * Strokes a path without filling it. The round caps add half the width at each end, so
 * `mouths.flat`, from x = 26 to 38 with a width of 3.4, covers 24.3 to 39.7.
 */
const line = (path: string, { width = 3.4, colour = 'currentColor' }: Pen = {}) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

const ellipse = (x: number, y: number, rx: number, ry = rx, fill = 'currentColor') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}"/>`

/**
 * Drawn around the origin, so that `scale` in `heart` enlarges it around its own middle and
 * doesn't push it away from its place.
 */
const heartShape = 'M0 6.2C-8.4.8-6.8-5.6-3-5.6-1.4-5.6-.4-4.7 0-3.6.4-4.7 1.4-5.6 3-5.6 6.8-5.6 8.4.8 0 6.2Z'
/**
 * The highlight lies outside the transformed path, so its offset and radius are multiplied by
 * `size` here. For `extras.kiss`, at (46.5, 45.5) with size 0.8, it lands at (44.34, 43.42) with a
 * radius of 0.88.
 */
const heart = (x: number, y: number, size = 1) =>
  `<path transform="translate(${x} ${y}) scale(${size})" d="${heartShape}" fill="${red}"/>` +
  ellipse(x - 2.7 * size, y - 2.6 * size, 1.1 * size, 1.1 * size, '#ffffffbf')

function star(x: number, y: number): string {
  // Ten corners, 36° apart, alternate between the tips at radius 6.2 and the notches at 3.1.
  // Corner 0 lies straight above the centre, because the cosine is subtracted from y, which grows
  // downwards: for (21.5, 31) it is "21.50 24.80".
  const corners = Array.from({ length: 10 }, (_, corner) => {
    const [angle, radius] = [(corner * Math.PI) / 5, corner % 2 ? 3.1 : 6.2]
    return `${(x + Math.sin(angle) * radius).toFixed(2)} ${(y - Math.cos(angle) * radius).toFixed(2)}`
  })
  return `<path d="M${corners.join('L')}Z" fill="${yellow}" stroke="${yellow}" stroke-width="1.2" stroke-linejoin="round"/>`
}

/**
 * The highlight comes second, or the dark ellipse would hide it. It is shifted to the right in
 * both eyes, so the pair isn't mirrored.
 */
const openEye = (x: number) => ellipse(x, 31, 3.3, 4.2) + ellipse(x + 1.1, 29.4, 1.15, 1.15, '#ffffffe6')
/**
 * Returns path data only, so that both eyes can share one `line`, while `wink` uses it for the
 * right eye alone. The curve goes halfway to its control point: between ends at 33 and a control
 * point at 26.2, it peaks at 29.6.
 */
const arcUp = (x: number) => `M${x - 4.2} 33Q${x} 26.2 ${x + 4.2} 33`
const white = (x: number, size: number) => ellipse(x, 31, size, size, '#fff')

/**
 * Each value is a finished fragment for both eyes. Pupils and lids follow the white of the eye,
 * because it would cover them otherwise.
 */
export const eyes = {
  dot: onBothSides(openEye),
  /** Closed eyes of a joyful face. */
  up: line(onBothSides(arcUp)),
  /** Closed eyes of a calm face. */
  down: line(onBothSides((x) => `M${x - 4.4} 30.5Q${x} 35.6 ${x + 4.4} 30.5`)),
  flat: line(onBothSides((x) => `M${x - 4} 32H${x + 4}`)),
  heart: onBothSides((x) => heart(x, 31)),
  star: onBothSides((x) => star(x, 31)),
  squint: line(
    `M${left - 4} 27.4 ${left + 3.2} 31.4 ${left - 4} 35.2M${right + 4} 27.4 ${right - 3.2} 31.4 ${right + 4} 35.2`,
  ),
  wide: onBothSides((x) => white(x, 5.6) + ellipse(x, 31, 2.5)),
  half:
    onBothSides(
      (x) => `<path d="M${x - 4.4} 31H${x + 4.4}A4.4 4.4 0 0 1 ${x - 4.4} 31Z" fill="currentColor"/>`,
    ) +
    line(
      onBothSides((x) => `M${x - 5} 31H${x + 5}`),
      { width: 3 },
    ),
  side:
    onBothSides((x) => white(x, 5) + ellipse(x + 2.2, 30.6, 2.5)) +
    line(
      onBothSides((x) => `M${x - 5.4} 28.2H${x + 5.4}`),
      { width: 3 },
    ),
  lookingUp: onBothSides((x) => white(x, 5.4) + ellipse(x, 28.3, 2.5)),
  wink: openEye(left) + line(arcUp(right)),
  wet: onBothSides(
    (x) =>
      ellipse(x, 31, 4.6, 5.2) +
      ellipse(x + 1.5, 29, 1.7, 1.7, '#fff') +
      ellipse(x - 1.6, 33.2, 1, 1, '#fffc'),
  ),
  spiral: onBothSides((x) =>
    line(
      `M${x} 31C${x + 1.8} 29.4 ${x + 2.6} 32.8 ${x} 33.4S${x - 4.6} 29.4 ${x - 0.6} 27S${x + 5.8} 29.6 ${x + 4.8} 33.8`,
      { width: 2.3 },
    ),
  ),
  /** Eyes of a disbelieving face: one is much larger than the other. */
  uneven: white(left, 6.2) + ellipse(left, 31, 2.2) + white(right, 4) + ellipse(right, 31, 1.9),
  sunglasses:
    '<path d="M12.5 25.5H51.5V28C51.5 34.5 48.5 37.6 43.6 37.6 38.6 37.6 35.8 34.6 35 29.6H29C28.2 34.6 25.4 37.6 20.4 37.6 15.5 37.6 12.5 34.5 12.5 28Z" fill="currentColor"/>' +
    line('M17.5 29.5 21.5 33.5M40.5 29.5 44.5 33.5', { width: 1.8, colour: '#ffffff8c' }),
}

const wideMouth =
  '<path d="M22.8 38.6H41.2C42.3 38.6 43 39.4 42.8 40.5 41.8 46.3 37.6 50 32 50S22.2 46.3 21.2 40.5C21 39.4 21.7 38.6 22.8 38.6Z" fill="currentColor"/>'
const smile = line('M26 39.8Q32 46 38 39.8')

/**
 * The order within a mouth matters. In `clenched` the white comes first, then the gaps between the
 * teeth, and the outline last, so that it covers the ends of those gaps.
 */
export const mouths = {
  smile,
  open: `${wideMouth}<path d="M26.2 47.6C27.4 45.4 29.5 44.2 32 44.2S36.6 45.4 37.8 47.6C36.1 49.2 34.2 50 32 50S27.9 49.2 26.2 47.6Z" fill="${tongue}"/>`,
  teeth: `${wideMouth}<path d="M23.5 39.4H40.5C40 42.2 36.5 43.4 32 43.4S24 42.2 23.5 39.4Z" fill="#fff"/>`,
  tongue: `${smile}<path d="M30.5 43.8H37.5V47A3.5 3.5 0 0 1 30.5 47Z" fill="${tongue}"/>`,
  tiny: line('M29 41.4Q32 43.8 35 41.4'),
  cat: line('M26.4 40Q26.8 43.6 29.4 43.6 32 43.6 32 40.4 32 43.6 34.6 43.6 37.2 43.6 37.6 40', { width: 3 }),
  smirk: line('M26.5 42.6Q33.5 45 38 39.8'),
  flat: line('M26 42.5H38'),
  aslant: line('M27 44.2 37.5 41.2'),
  wave: line('M24.5 43Q27 39.6 29.5 42.6T34.5 42.6 39.5 42.2', { width: 3.2 }),
  frown: line('M26.4 44.6Q32 38.4 37.6 44.6'),
  wail: `<path d="M23.8 48.6C23.8 43.2 27.3 39.6 32 39.6S40.2 43.2 40.2 48.6C40.2 49.7 39.5 50.2 38.5 49.9 34.2 48.7 29.8 48.7 25.5 49.9 24.5 50.2 23.8 49.7 23.8 48.6Z" fill="currentColor"/><path d="M27 48.7Q32 44.5 37 48.7 32 47.8 27 48.7Z" fill="${tongue}"/>`,
  o: ellipse(32, 44, 4.2, 5.2) + ellipse(32, 46.8, 2.4, 1.8, tongue),
  small: ellipse(32, 43.6, 2.8, 3.2),
  clenched:
    '<rect x="22" y="39.5" width="20" height="9" rx="4.5" fill="#fff"/>' +
    line('M22.8 44H41.2M28.7 40V48M35.3 40V48', { width: 1.5 }) +
    '<rect x="22" y="39.5" width="20" height="9" rx="4.5" fill="none" stroke="currentColor" stroke-width="2.4"/>',
}

/**
 * The slope carries the mood: `angry` falls towards the nose, from 21.8 to 25.8, and `sad` rises
 * towards it, from 25.2 to 21.6.
 */
export const brows = {
  angry: line('M15.5 21.8 24.8 25.8M48.5 21.8 39.2 25.8'),
  sad: line('M15.8 25.2 23.5 21.6M48.2 25.2 40.5 21.6', { width: 3 }),
  raised: line('M17.5 21.4Q21.5 18.8 25.5 21.4M38.5 21.4Q42.5 18.8 46.5 21.4', { width: 2.8 }),
  /** Eyebrows of a doubting face: only one is raised. */
  doubting: line('M16.5 24H25.5M38 21.5Q42.5 17 47 20.2', { width: 3 }),
}

/**
 * What a face may change about its cheeks. `strength` isn't the final opacity, since the body's
 * `cheekTransparency` counts too. `size` is the horizontal radius, and `colour` replaces that of
 * the body.
 */
interface Cheeks {
  readonly strength?: number
  readonly y?: number
  readonly size?: number
  readonly colour?: string
}

export function cheeks(
  body: CharacterBody,
  { strength = 0.62, y = 38.6, size = 4.4, colour }: Cheeks = {},
): string {
  // `cheekTransparency` scales how far the cheeks are from opaque. With the default strength of
  // 0.62, a value of 1 gives 0.62, 0.5 gives 0.81, and 0 gives opaque cheeks.
  const opacity = (1 - (1 - strength) * body.cheekTransparency).toFixed(2)
  // The centres lie 16.2 to either side of x = 32. The cheeks are wider than high: a size of 4.4
  // gives a vertical radius of about 2.9.
  return `<g fill-opacity="${opacity}">${[15.8, 48.2].map((x) => ellipse(x, y, size, size * 0.66, colour ?? body.cheeks)).join('')}</g>`
}

/**
 * The glint is inside the group, so it moves with the drop. At (50, 21) the drop reaches from y =
 * 15.6 to 27.2.
 */
const drop = (x: number, y: number) =>
  `<g transform="translate(${x} ${y})"><path d="M0-5.4C2.8-1.6 4 .2 4 2.2A4 4 0 0 1-4 2.2C-4 .2-2.8-1.6 0-5.4Z" fill="${blue}"/>${line('M-2 2.2A2 2 0 0 0-.4 4.2', { width: 1.2, colour: '#ffffffd9' })}</g>`

/**
 * The scale applies to the stroke as well: its width of 4 becomes 4.8 in `largeQuestion`.
 */
const question = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})">${line('M-4-5C-4-9 4-9.5 4-5 4-1.8 0-1.8 0 2', { width: 4, colour: red })}${ellipse(0, 7.4, 2.4, 2.4, red)}</g>`

/** Additional parts of a face that make the mood clearer. Most are at the lower right or above the face. */
export const extras = {
  drop: drop(50, 21),
  tearsOfJoy: drop(13.5, 36) + drop(50.5, 36),
  tears:
    line('M18 33V49.5M46 33V49.5', { width: 6, colour: blue }) +
    line('M17 36V47M45 36V47', { width: 1.4, colour: '#ffffffb3' }),
  hatching: line('M13.4 38.8l1.8-2.6M17 38.8l1.8-2.6M45.2 38.8l1.8-2.6M48.8 38.8l1.8-2.6', { width: 1.5 }),
  bubble:
    ellipse(41, 42.5, 8, 8, '#c9ecfbeb') +
    line('M33.6 38.4C34.6 36.8 36.6 35.6 38.2 35', { width: 2.4, colour: '#c9ecfb' }) +
    line('M37 41A5 5 0 0 1 40.5 37.8', { width: 1.8, colour: '#fff' }),
  moon: `<path d="M47.5 10.5A7 7 0 1 0 54 20 6.2 6.2 0 0 1 47.5 10.5Z" fill="${yellow}"/>`,
  mask:
    '<path d="M17.5 38C22 36.2 26.5 35.2 32 35.2S42 36.2 46.5 38C47.2 45.5 42.5 52 32 52S16.8 45.5 17.5 38Z" fill="#fff"/>' +
    line('M24 41.5H40M24.6 45.5H39.4', { width: 1.7, colour: '#9db6c2' }) +
    line('M17.5 39.5 10.5 35.5M46.5 39.5 53.5 35.5', { width: 2.2, colour: '#fff' }),
  sigh: line('M38.5 44Q42 42.5 43.5 45M41 48Q44.5 46.5 47 48.5', { width: 2, colour: '#ffffffcc' }),
  kiss: heart(46.5, 45.5, 0.8),
  heart: heart(47.5, 49.5, 1.35),
  note:
    line('M47.5 21V9.5Q50 13.5 54.5 13.5', { width: 2.8, colour: red }) + ellipse(45, 21.4, 3.4, 2.7, red),
  question: question(50, 19, 0.95),
  largeQuestion: question(49.5, 19.5, 1.2),
  whiskers: line('M8.5 37 14.5 38.5M8.5 43 14.5 42M55.5 37 49.5 38.5M55.5 43 49.5 42', { width: 2 }),
  stripes: line('M32 13.5V21M25.5 15V19.5M38.5 15V19.5', { width: 3 }),
  glasses:
    onBothSides(
      (x) => `<circle cx="${x}" cy="31" r="8.2" fill="#ffffff40" stroke="currentColor" stroke-width="2.4"/>`,
    ) + line('M29.7 30Q32 28.5 34.3 30', { width: 2.4 }),
  nose: ellipse(32, 36.5, 4.6, 4.6, red) + ellipse(30.6, 35, 1.3, 1.3, '#ffffffb3'),
  paint: line(`M${left} 21.5V24M${left} 38V41M${right} 21.5V24M${right} 38V41`, { width: 3, colour: red }),
  blood:
    line('M36.5 43.5V52', { width: 4.6, colour: red }) +
    line('M35.7 46V50.5', { width: 1.3, colour: '#ffffff8c' }),
  spew:
    ellipse(32, 43, 6, 4) +
    '<path d="M27.6 43.5H36.4V55A2.2 2.2 0 0 1 32 55V53.5A2.2 2.2 0 0 1 27.6 53.5Z" fill="#d3e85a"/>' +
    line('M30 46V50.5', { width: 1.5, colour: '#ffffffb3' }),
  okay:
    `<circle cx="45.5" cy="51.5" r="4" fill="none" stroke="${yellow}" stroke-width="3.4"/>` +
    line('M49.5 49.5 51.5 42.5M51 51 55.2 45M51.5 53.5 57 49.5', { width: 3.4, colour: yellow }),
  victory:
    line('M47.8 51 44.8 42M50.5 51 54.5 42.5', { width: 4.2, colour: yellow }) +
    ellipse(49.2, 53, 5, 4.4, yellow),
  bowl:
    line('M50.5 45 57 34.5M53.5 45 60 36.5', { width: 1.8, colour: '#8f3f1c' }) +
    `<path d="M40.5 48C41 40.5 55.5 40.5 56.5 48Z" fill="#fff"/>` +
    `<path d="M39 47.5H58C58 53.5 54 57.5 48.5 57.5S39 53.5 39 47.5Z" fill="${blue}"/>` +
    line('M42.5 50.5Q43.5 53.5 46 54.8', { width: 1.3, colour: '#ffffffb3' }),
  melon:
    `<path d="M38 46.5 58 44C59 51 55 57 49.5 57.5S39 53 38 46.5Z" fill="#2f9e5b"/><path d="M40.3 46.2 55.8 44.3C56.2 49.5 53.3 54 49.2 54.4S41.3 51.3 40.3 46.2Z" fill="${red}"/>` +
    line('M45 48.5V49.5M49 50.5V51.5M52 47.5V48.5', { width: 1.7, colour: '#3a0d06' }),
}
