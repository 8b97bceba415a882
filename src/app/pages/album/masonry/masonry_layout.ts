import type { AppMedia } from '#app/state/album/album.ts'
import { MediaType } from '#common/records/media/media_type.ts'

/** Place of a picture or other file in the album's masonry layout, in points from the top left corner. */
export interface MasonryItem {
  readonly item: AppMedia
  readonly column: number
  readonly top: number
  readonly mediaHeight: number
  /** Number of text lines in the caption: 0, 1 or 2. */
  readonly lines: number
  readonly height: number
}

interface MasonryColumns {
  readonly width: number
  readonly columns: number
  /** Width of one column in points. */
  readonly column: number
}

/** Gap in points between columns, and between items in a column. */
export const masonryGap = 8
const maxColumnWidth = 250
/** Maximum height of a picture in the masonry layout, relative to its width. */
const maxHeightRatio = 22 / 9

export function masonryColumns(width: number): MasonryColumns {
  const columns = Math.max(1, Math.ceil((width + masonryGap) / (maxColumnWidth + masonryGap)))
  return { width, columns, column: Math.max(0, (width - (columns - 1) * masonryGap) / columns) }
}

/**
 * Measures captions: `linesOf` returns how many lines of text an item needs, and `heightOf` the height of a caption with that
 * many lines.
 */
export interface CaptionMeasure {
  linesOf(item: AppMedia): number
  heightOf(lines: number): number
}

/** Puts each item into the column that is shortest so far. So each item begins at or below the top of the item before. */
export function layOutMasonry(
  medias: readonly AppMedia[],
  { columns, column: width }: MasonryColumns,
  captions: CaptionMeasure | null,
): readonly MasonryItem[] {
  const columnEnds = Array.from({ length: columns }, () => 0)
  return medias.map((item) => {
    const top = Math.min(...columnEnds)
    const column = columnEnds.indexOf(top)
    const mediaHeight = Math.round(width * Math.min(maxHeightRatio, heightRatioOf(item)))
    const lines = captions?.linesOf(item) ?? 0
    const height = mediaHeight + (captions?.heightOf(lines) ?? 0)
    columnEnds[column] = top + height + masonryGap
    return { item, column, top, mediaHeight, lines, height }
  })
}

/**
 * Returns the height of a picture or video divided by its width. Audio, other files and pictures of unknown size are square.
 */
function heightRatioOf({ media: { mediaType, extraInfo } }: AppMedia): number {
  const { width = 0, height = 0 } = extraInfo ?? {}
  return MediaType.isFileOrAudio(mediaType) || !(width > 0 && height > 0) ? 1 : height / width
}
