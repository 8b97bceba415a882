import type { AppMedia } from '#app/state/album/album.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Media of one day or one month. For a month, `date` is its first day. */
interface AlbumDateSection {
  readonly date: CalendarDay
  readonly medias: readonly AppMedia[]
}

/** Groups media by day or month. The given media must be sorted by date. */
export function groupByDate(medias: readonly AppMedia[], showAsDay: boolean): readonly AlbumDateSection[] {
  const sections: { date: CalendarDay; medias: AppMedia[] }[] = []
  for (const item of medias) {
    const { day } = item.owner
    const last = sections.at(-1)
    const date = showAsDay ? day : TimeHelper.getMonthFirstDay(day)
    if (last?.date === date) last.medias.push(item)
    else sections.push({ date, medias: [item] })
  }
  return sections
}

export type AlbumDateIndexGranularity = 'day' | 'month' | 'year'

/** A mark on the date index bar, and the scroll position that it leads to. */
interface AlbumDateIndexNode {
  readonly date: CalendarDay
  readonly offset: number
}

export interface AlbumDateIndexData {
  readonly granularity: AlbumDateIndexGranularity
  readonly nodes: readonly AlbumDateIndexNode[]
}

/**
 * Returns the marks of the date index bar: one for each day or month, or for each year if there are more than 100 months. Marks
 * that would be too close for a finger are left out.
 */
export function createDateIndex(
  sections: readonly AlbumDateSection[],
  offsets: readonly number[],
  { showAsDay, height }: { readonly showAsDay: boolean; readonly height: number },
): AlbumDateIndexData {
  const granularity = showAsDay ? 'day' : sections.length > 100 ? 'year' : 'month'
  const nodes = sections.map(({ date }, index) => ({ date, offset: offsets[index] ?? 0 }))
  const yearOf = ({ date }: AlbumDateIndexNode) => CalendarDay.year(date)
  const isFirstOfYear = (node: AlbumDateIndexNode, index: number) => {
    const before = nodes[index - 1]
    return granularity !== 'year' || !before || yearOf(before) !== yearOf(node)
  }
  return { granularity, nodes: pickEvenly(nodes.filter(isFirstOfYear), maxMarkCount(showAsDay, height)) }
}

function maxMarkCount(showAsDay: boolean, height: number): number {
  const [step, fewest, most] = showAsDay ? [26, 12, 28] : [30, 8, 20]
  return clamp(Math.floor((height - 48) / step) + 1, fewest, most)
}

/** Returns at most `most` of the marks, at even distances, including the first and the last one. */
function pickEvenly<T>(nodes: readonly T[], most: number): readonly T[] {
  if (nodes.length <= most) return nodes
  return Array.from({ length: most }, (_, i) => nodes[Math.round((i * (nodes.length - 1)) / (most - 1))] as T)
}

/** Returns the index of the date mark for a scroll position: the last mark that isn't below that position. */
export function dateIndexAt(nodes: readonly AlbumDateIndexNode[], offset: number): number {
  return Math.max(
    0,
    nodes.findLastIndex((node) => node.offset <= offset),
  )
}
