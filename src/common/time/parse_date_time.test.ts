/*
 * Checks which texts are read as a date, and that others give null.
 */
import { expect, test } from 'vitest'
import { parseDateTime } from './parse_date_time.ts'

const utc = (text: string) => Date.parse(text)

// Rows without a zone expect local time. With +0530, 330 minutes are subtracted, so 20:00 becomes
// 14:30 in UTC. Fractions are cut, not rounded: 1239 gives 123 ms.
test.each<[string, number | null]>([
  ['2024-03-15', new Date(2024, 2, 15).getTime()],
  ['20240315 0930', new Date(2024, 2, 15, 9, 30).getTime()],
  ['2024-03-05 09:07:03,1239', new Date(2024, 2, 5, 9, 7, 3, 123).getTime()],
  ['2024-03-15T20:00:00Z', utc('2024-03-15T20:00:00Z')],
  ['2024-03-15 20:00 +0530', utc('2024-03-15T14:30:00Z')],
  ['2024-02-29T01-08', utc('2024-02-29T09:00:00Z')],
  ['0024-03-01T00:00Z', utc('0024-03-01T00:00:00Z')],
  ['2023-02-29', null],
  ['2024-13-01', null],
  ['2024-03-05 24:00', null],
  ['2024/03/05', null],
  ['2024-3-5', null],
  ['2024-03-15 backup', null],
  // These digits come from a file name. They are an instant, not a day in the year 171046.
  ['1710460815', null],
  ['', null],
])('reads a date, or nothing from another text: %j', (text, instant) => {
  expect(parseDateTime(text)).toBe(instant)
})
