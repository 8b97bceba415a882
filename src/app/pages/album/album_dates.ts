import type { AppMedia } from '#app/state/album/album.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** What the album has of one day or one month, which is named by its first day. */
export interface AlbumDateSection {
  readonly date: DayMs
  readonly medias: readonly AppMedia[]
}

/** The album comes newest first, so that what belongs together stands together. */
export function sectionsOf(medias: readonly AppMedia[], showAsDay: boolean): readonly AlbumDateSection[] {
  const sections: { date: DayMs; medias: AppMedia[] }[] = []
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

/** A mark at the side of the album, and where it leads. */
export interface AlbumDateIndexNode {
  readonly date: DayMs
  readonly offset: number
}

export interface AlbumDateIndexData {
  readonly granularity: AlbumDateIndexGranularity
  readonly nodes: readonly AlbumDateIndexNode[]
}

/** One mark for each section, or for each year of many months; at most as many as a finger can tell apart. */
export function dateIndexOf(
  sections: readonly AlbumDateSection[],
  offsets: readonly number[],
  { showAsDay, height }: { readonly showAsDay: boolean; readonly height: number },
): AlbumDateIndexData {
  const granularity = showAsDay ? 'day' : sections.length > 100 ? 'year' : 'month'
  const nodes = sections.map(({ date }, index) => ({ date, offset: offsets[index] ?? 0 }))
  const yearOf = ({ date }: AlbumDateIndexNode) => DayMs.year(date)
  const isFirst = (node: AlbumDateIndexNode, index: number) => {
    const before = nodes[index - 1]
    return granularity !== 'year' || !before || yearOf(before) !== yearOf(node)
  }
  return { granularity, nodes: thinned(nodes.filter(isFirst), mostMarks(showAsDay, height)) }
}

function mostMarks(showAsDay: boolean, height: number): number {
  const [step, fewest, most] = showAsDay ? [26, 12, 28] : [30, 8, 20]
  return clamp(Math.floor((height - 48) / step) + 1, fewest, most)
}

/** Evenly, with the first and the last one among them. */
function thinned<T>(nodes: readonly T[], most: number): readonly T[] {
  if (nodes.length <= most) return nodes
  return Array.from({ length: most }, (_, i) => nodes[Math.round((i * (nodes.length - 1)) / (most - 1))] as T)
}

/** The last mark that stands at this place or above it. */
export function markAt(nodes: readonly AlbumDateIndexNode[], offset: number): number {
  return Math.max(
    0,
    nodes.findLastIndex((node) => node.offset <= offset),
  )
}
