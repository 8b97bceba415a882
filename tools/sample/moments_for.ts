/*
 * Chooses which moments a sample diary consists of. Up to the number of written entries it only
 * selects from these, and beyond that it keeps them all and appends random ones. The result isn't
 * sorted by time, because the generated moments follow the written ones whatever their day.
 */
import { DayMs } from '#common/time/day_ms.ts'
import { everyday, skies } from './everyday.ts'
import {
  lastDay,
  life,
  type Moment,
  type Photo,
  photos,
  places,
  type TagName,
  tags,
  type Words,
} from './life.ts'
import type { Lot } from './lot.ts'

/** From this number of entries on, the sample is as heavy as a real diary, with long entries and many photos. */
const largeDiary = 1000

const everydayMoods = [
  'g_smile',
  'o_smile',
  'g_happy',
  'o_cool',
  'g_sleep',
  'g_speechless',
  'o_shy',
  '🙂',
  '☕️',
  '🌱',
]

/** Returns this many entries: the written ones of `life`, and generated ones between them. */
export function momentsFor(count: number, lot: Lot): Moment[] {
  if (count <= life.length) return condensedLife(count)
  // The period grows with the count: 3 years up to 2700 entries, 5 for 4500, and 11 from 9900 on.
  const years = Math.min(11, Math.max(3, count / 900))
  const others = Array.from({ length: count - life.length }, () =>
    everydayMoment(lot, years, count >= largeDiary),
  )
  return [...life, ...others]
}

/** Returns the newest entries without gaps, since users see them first, and a selection of the older ones. */
function condensedLife(count: number): Moment[] {
  // With 30 written entries and a count of 20, the newest 10 stay and `share` is 10 / 20 = 0.5.
  // The rounded-down product then rises at every second index, which keeps 10 of the older 20,
  // evenly spread.
  const newest = Math.ceil(count / 2)
  const [before, recent] = [life.slice(0, -newest), life.slice(-newest)]
  const share = (count - newest) / before.length
  return [
    ...before.filter((_, index) => Math.floor((index + 1) * share) > Math.floor(index * share)),
    ...recent,
  ]
}

function everydayMoment(lot: Lot, years: number, isLarge: boolean): Moment {
  const day = new Date(DayMs.addDays(lastDay, -lot.below(years * 365))).toISOString().slice(0, 10)
  const clock = [7 + lot.below(16), lot.below(60)].map((part) => String(part).padStart(2, '0')).join(':')
  const sky = lot.hits(0.4) ? lot.oneOf(skies) : undefined
  const paragraphs = Array.from({ length: isLarge ? lot.oneOf([1, 2, 4, 8, 12, 20]) : 1 }, () =>
    everydayWords(lot),
  )
  const photoCount = lot.oneOf(isLarge ? [0, 0, 1, 2, 3, 4, 6, 9, 10, 16] : [0, 0, 0, 0, 1, 2])
  // A failed `hits` spreads `false`, which adds nothing, so the property is absent instead of
  // undefined.
  return {
    at: `${day} ${clock}`,
    text: [
      (sky ? `${sky[0]} ` : '') + paragraphs.map(([en]) => en).join('\n'),
      (sky?.[1] ?? '') + paragraphs.map(([, zh]) => zh).join('\n'),
    ],
    ...(lot.hits(0.6) && { mood: lot.oneOf(everydayMoods) }),
    ...(sky && { weather: sky[2] }),
    ...(lot.hits(0.2) && { place: lot.oneOf(Object.keys(places) as (keyof typeof places)[]) }),
    ...(lot.hits(0.15) && { star: 2 + lot.below(7) / 2 }),
    tags: Array.from({ length: lot.below(3) }, () => lot.oneOf(Object.keys(tags) as TagName[])),
    photos: Array.from({ length: photoCount }, () => lot.oneOf<Photo>(photos)),
    ...(lot.hits(0.5) && { comments: [[`${day} 23:30`, ...everydayWords(lot)]] }),
    ...(lot.hits(0.005) && { isCapsule: true }),
    ...(lot.hits(0.015) && { deleted: true }),
  }
}

function everydayWords(lot: Lot): Words {
  const said = everyday.filter(() => lot.hits(0.4)).map((row) => lot.oneOf(row))
  // Draws again when no row was hit, so that a text is never empty. This needs at least one row in
  // `everyday`, or it would never end.
  if (said.length === 0) return everydayWords(lot)
  return [said.map(([en]) => en).join(' '), said.map(([, zh]) => zh).join('')]
}
