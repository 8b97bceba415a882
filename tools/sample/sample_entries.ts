/*
 * Builds the entries of a sample diary of a requested size. A small count gets a thinned selection
 * of `writtenEntries`; a larger one gets all of them, followed by entries composed from shared
 * phrases. The generated part takes its choices from one `SeededRandom`, whose state moves on with
 * each draw, so adding, removing or reordering a draw changes what comes after it for the same
 * seed. Nothing is sorted here: generated entries stay in the order in which they were drawn.
 */
import { CalendarDay } from '#common/time/calendar_day.ts'
import { everydayTexts, weatherTexts } from './everyday_texts.ts'
import type { SeededRandom } from './seeded_random.ts'
import {
  type BilingualText,
  lastSampleDay,
  type SampleEntry,
  type SamplePhoto,
  type SampleTagName,
  samplePhotos,
  samplePlaces,
  sampleTagNames,
  writtenEntries,
} from './written_entries.ts'

/** Number of entries from which on the sample is as heavy as a real diary, with long entries and many photos. */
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

/** Returns this many sample entries: a selection of `writtenEntries`, or all of them and generated ones. */
export function sampleEntries(count: number, random: SeededRandom): SampleEntry[] {
  if (count <= writtenEntries.length) return selectFromLife(count)
  // The span grows with the count but stays between 3 and 11 years: 1000 entries give 3, 4500 give
  // 5, and from 9900 on it is 11.
  const years = Math.min(11, Math.max(3, count / 900))
  const others = Array.from({ length: count - writtenEntries.length }, () =>
    randomEntry(random, years, count >= largeDiary),
  )
  return [...writtenEntries, ...others]
}

/**
 * Returns this many of the `writtenEntries`: the newest ones without gaps, since users see them first, and a selection of the
 * older ones.
 */
function selectFromLife(count: number): SampleEntry[] {
  const newest = Math.ceil(count / 2)
  const [before, recent] = [writtenEntries.slice(0, -newest), writtenEntries.slice(-newest)]
  // An older entry is kept where the running total of shares passes a whole number, which spreads
  // the picks evenly: at a share of 0.25 these are the indexes 3, 7, 11 and so on.
  const share = (count - newest) / before.length
  return [
    ...before.filter((_, index) => Math.floor((index + 1) * share) > Math.floor(index * share)),
    ...recent,
  ]
}

function randomEntry(random: SeededRandom, years: number, isLarge: boolean): SampleEntry {
  const day = new Date(CalendarDay.addDays(lastSampleDay, -random.integerBelow(years * 365)))
    .toISOString()
    .slice(0, 10)
  // Hours run from 07 to 22, so an entry comes before the comment that may follow at 23:30 on the
  // same day.
  const clock = [7 + random.integerBelow(16), random.integerBelow(60)]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
  const sky = random.isTrue(0.4) ? random.oneOf(weatherTexts) : undefined
  const paragraphs = Array.from({ length: isLarge ? random.oneOf([1, 2, 4, 8, 12, 20]) : 1 }, () =>
    randomText(random),
  )
  const photoCount = random.oneOf(isLarge ? [0, 0, 1, 2, 3, 4, 6, 9, 10, 16] : [0, 0, 0, 0, 1, 2])
  // A chance that fails spreads nothing, so the key is absent rather than undefined. Stars go from
  // 2 to 5 in half steps. Tags and photos are drawn independently and may repeat.
  return {
    at: `${day} ${clock}`,
    text: [
      (sky ? `${sky[0]} ` : '') + paragraphs.map(([en]) => en).join('\n'),
      (sky?.[1] ?? '') + paragraphs.map(([, zh]) => zh).join('\n'),
    ],
    ...(random.isTrue(0.6) && { mood: random.oneOf(everydayMoods) }),
    ...(sky && { weather: sky[2] }),
    ...(random.isTrue(0.2) && {
      place: random.oneOf(Object.keys(samplePlaces) as (keyof typeof samplePlaces)[]),
    }),
    ...(random.isTrue(0.15) && { star: 2 + random.integerBelow(7) / 2 }),
    tags: Array.from({ length: random.integerBelow(3) }, () =>
      random.oneOf(Object.keys(sampleTagNames) as SampleTagName[]),
    ),
    photos: Array.from({ length: photoCount }, () => random.oneOf<SamplePhoto>(samplePhotos)),
    ...(random.isTrue(0.5) && { comments: [[`${day} 23:30`, ...randomText(random)]] }),
    ...(random.isTrue(0.005) && { isCapsule: true }),
    ...(random.isTrue(0.015) && { deleted: true }),
  }
}

function randomText(random: SeededRandom): BilingualText {
  const texts = everydayTexts.filter(() => random.isTrue(0.4)).map((row) => random.oneOf(row))
  // Each row is left out with a chance of 0.6, so all of them can be missing; drawing again keeps
  // the text from being empty. This needs at least one row in `everydayTexts`, or the recursion
  // would not end.
  if (texts.length === 0) return randomText(random)
  return [texts.map(([en]) => en).join(' '), texts.map(([, zh]) => zh).join('')]
}
