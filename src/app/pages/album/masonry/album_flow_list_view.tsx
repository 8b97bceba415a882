/*
 * Renders the album as cells placed by coordinates, and only those that overlap the current scroll
 * window. The window's width decides the columns, and the columns and captions decide a place for
 * each item. The search for the first cell to draw relies on layOutMasonry returning tops in
 * ascending order. The layout is memoized apart from the scroll position, so scrolling at an
 * unchanged width only selects other cells from it.
 */
import { memo, type ReactNode, useMemo, useRef } from 'react'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { upperBound, useScrollWindow, useShouldRenderPicture } from '#app/pages/album/use_scroll_window.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import type { AppMedia } from '#app/state/album/album.ts'
import { albumConfigProvider } from '#app/state/album/album_layout_and_settings.ts'
import { MediaContent } from '#app/widgets/media/single_square_tile.tsx'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './album_flow_list_view.module.css'
import { createCaptionMeasure } from './caption_measure.ts'
import { layOutMasonry, type MasonryItem, masonryColumns, masonryGap } from './masonry_layout.ts'

interface Props {
  readonly medias: readonly AppMedia[]
  readonly onOpen: (item: AppMedia) => void
}

const sidePadding = 16

/** The album as a masonry layout: pictures keep their aspect ratio, with the text of their entry below. */
export function AlbumFlowListView({ medias, onOpen }: Props) {
  const scroller = useRef<HTMLDivElement>(null)
  const { from, to, width, textScale, isFast } = useScrollWindow(scroller)
  const hasCaptions = useWatch(albumConfigProvider, ({ showDateAndEvent }) => showDateAndEvent)
  // A width of 390 leaves 358 points, which gives two columns of 175 points with a gap of 8.
  // Before the first measurement the width is 0, and the lower limit keeps the result from
  // becoming negative.
  const columnLayout = useMemo(() => masonryColumns(Math.max(0, width - 2 * sidePadding)), [width])
  const layout = useMemo(() => {
    // On the first render the ref is still empty and the width is 0, so nothing is laid out. The
    // measurement after mounting changes the width, which runs this again with the element in
    // place.
    if (!scroller.current || columnLayout.width === 0) return []
    return layOutMasonry(
      medias,
      columnLayout,
      hasCaptions ? createCaptionMeasure(scroller.current, columnLayout.column, textScale) : null,
    )
  }, [medias, columnLayout, hasCaptions, textScale])
  const tops = useMemo(() => layout.map(({ top }) => top), [layout])
  const maxHeight = useMemo(() => layout.reduce((most, { height }) => Math.max(most, height), 0), [layout])
  const end = layout
    .slice(-columnLayout.columns)
    .reduce((last, { top, height }) => Math.max(last, top + height), 0)

  const visibleCells: ReactNode[] = []
  // A cell that begins above the window can still reach into it, but by no more than the greatest
  // height. With `from` at 1200 and a greatest height of 500, cells with a top up to 700 end at
  // 1200 at the latest, so the loop starts after them.
  for (let i = upperBound(tops, from - maxHeight); i < layout.length; i++) {
    const place = layout[i] as MasonryItem
    // Tops ascend, so no later item can begin inside the window either.
    if (place.top > to) break
    // Heights differ, so a short cell may end above the window while a later or taller one still
    // reaches it. That is why the loop goes on here instead of stopping.
    if (place.top + place.height < from) continue
    const { path } = place.item.media
    const left = place.column * (columnLayout.column + masonryGap)
    visibleCells.push(
      <MasonryCell
        key={path}
        {...place}
        left={left}
        width={columnLayout.column}
        {...{ hasCaptions, isFast, onOpen }}
      />,
    )
  }
  return (
    <div ref={scroller} className={styles.scroller} {...scrollableByKeys}>
      <div className={styles.whole} style={{ height: end }}>
        {visibleCells}
      </div>
    </div>
  )
}

interface CellProps extends MasonryItem {
  readonly left: number
  readonly width: number
  readonly hasCaptions: boolean
  readonly isFast: boolean
  readonly onOpen: (item: AppMedia) => void
}

/**
 * During scrolling the items and their places stay the same, so memo skips cells that are already
 * shown. This works only while `onOpen` keeps its identity between renders. A change of `isFast`
 * renders the cells again.
 */
const MasonryCell = memo(function MasonryCell({
  item,
  top,
  left,
  width,
  height,
  mediaHeight,
  ...props
}: CellProps) {
  const { lines, hasCaptions, isFast, onOpen } = props
  const { media, owner } = item
  // A cell that appears during fast scrolling starts without its picture, but `mediaHeight`
  // already reserves the space, so nothing moves when the picture comes.
  const shouldRender = useShouldRenderPicture(isFast)
  return (
    <button
      type="button"
      className={styles.cell}
      style={{ top, left, width, height }}
      aria-label={DiaryMedia.title(media)}
      onClick={() => onOpen(item)}
    >
      <span className={styles.media} style={{ height: mediaHeight }}>
        {shouldRender && <MediaContent media={media} radius={0} />}
      </span>
      {hasCaptions && (
        <span className={styles.caption}>
          {lines > 0 && (
            <span className={styles.words} style={{ WebkitLineClamp: lines }}>
              {owner.words}
            </span>
          )}
          <time className={styles.time}>{TimeHelper.formatFullTime(owner.time)}</time>
        </span>
      )}
    </button>
  )
})
