import type { AppMedia } from '#app/state/album/album.ts'
import { MediaType } from '#common/records/media/media_type.ts'

/** Where an item of the flow stands, in points from its upper left corner. */
export interface MasonryItem {
  readonly item: AppMedia
  readonly column: number
  readonly top: number
  readonly mediaHeight: number
  /** Of words under it: none, one or two. */
  readonly lines: number
  readonly height: number
}

export interface MasonryColumns {
  readonly width: number
  readonly columns: number
  /** Of one column. */
  readonly column: number
}

/** Between columns, and between what stands in one. */
export const masonryGap = 8
const widestColumn = 250
/** Of its width, however tall a picture is. */
const tallest = 22 / 9

export function masonryColumns(width: number): MasonryColumns {
  const columns = Math.max(1, Math.ceil((width + masonryGap) / (widestColumn + masonryGap)))
  return { width, columns, column: Math.max(0, (width - (columns - 1) * masonryGap) / columns) }
}

/** How many lines the words of an item take, and how high the room for that many is. */
export interface CaptionMeasure {
  linesOf(item: AppMedia): number
  heightOf(lines: number): number
}

/** Each item goes to where the next free place is highest, so that their tops follow one another. */
export function layOutMasonry(
  medias: readonly AppMedia[],
  { columns, column: width }: MasonryColumns,
  words: CaptionMeasure | null,
): readonly MasonryItem[] {
  const ends = Array.from({ length: columns }, () => 0)
  return medias.map((item) => {
    const top = Math.min(...ends)
    const column = ends.indexOf(top)
    const mediaHeight = Math.round(width * Math.min(tallest, heightOver(item)))
    const lines = words?.linesOf(item) ?? 0
    const height = mediaHeight + (words?.heightOf(lines) ?? 0)
    ends[column] = top + height + masonryGap
    return { item, column, top, mediaHeight, lines, height }
  })
}

/** Sounds, files and pictures that nobody has measured are square. */
function heightOver({ media: { mediaType, extraInfo } }: AppMedia): number {
  const { width = 0, height = 0 } = extraInfo ?? {}
  return MediaType.isFileOrAudio(mediaType) || !(width > 0 && height > 0) ? 1 : height / width
}
