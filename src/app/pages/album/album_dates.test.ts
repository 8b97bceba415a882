/*
 * Checks grouping and mark selection with small made-up albums whose offsets are easy to calculate
 * by hand.
 */
import { expect, test } from 'vitest'
import type { AppMedia } from '#app/state/album/album.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { createDateIndex, dateIndexAt, groupByDate } from './album_dates.ts'

/**
 * Only `owner.day` is filled in, because `groupByDate` reads nothing else.
 */
const mediasOn = (...days: CalendarDay[]) => days.map((day) => ({ owner: { day } }) as AppMedia)

test('puts 31 January and 1 February into different months', () => {
  const medias = mediasOn(
    CalendarDay.of(2024, 2, 1),
    CalendarDay.of(2024, 1, 31),
    CalendarDay.of(2024, 1, 31),
    CalendarDay.of(2024, 1, 2),
  )
  const sizes = (showAsDay: boolean) => groupByDate(medias, showAsDay).map(({ medias }) => medias.length)
  // The two media of 31 January share a day. By month, they are joined by 2 January, while 1
  // February stays alone.
  expect([sizes(true), sizes(false)]).toEqual([
    [1, 2, 1],
    [1, 3],
  ])
})

test('spreads the marks evenly over the album, including its first and last day', () => {
  const sections = Array.from({ length: 40 }, (_, i) => ({
    date: CalendarDay.of(2024, 3, 40 - i),
    medias: [],
  }))
  const offsets = sections.map((_, i) => i * 100)
  // Height 300 gives floor(252 / 26) + 1 = 10 marks, which is raised to the minimum of 12. Mark 1
  // is then section round(39 / 11) = 4.
  const { nodes } = createDateIndex(sections, offsets, { showAsDay: true, height: 300 })
  const places = nodes.map(({ offset }) => offset / 100)
  expect(places).toEqual([0, 4, 7, 11, 14, 18, 21, 25, 28, 32, 35, 39])
  // Mark 1 begins at offset 400, so 399 still belongs to mark 0.
  expect([0, 399, 400, 99_999].map((offset) => dateIndexAt(nodes, offset))).toEqual([0, 0, 1, 11])
})

test('has one mark for each year in an album of many years', () => {
  // Ten months fall in 2026 and 120 in the ten years before, hence 11 marks, the second at index
  // 10.
  const sections = Array.from({ length: 130 }, (_, i) => ({
    date: CalendarDay.of(2026, 10 - i, 1),
    medias: [],
  }))
  const offsets = sections.map((_, i) => i)
  const { granularity, nodes } = createDateIndex(sections, offsets, { showAsDay: false, height: 800 })
  expect([granularity, nodes.length, nodes[1]?.offset]).toEqual(['year', 11, 10])
})
