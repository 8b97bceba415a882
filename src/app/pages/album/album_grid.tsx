/*
 * Turns the media into date sections, calculates where each section begins, and renders the cells
 * that fall into the scroll window. The calculated tops serve three purposes: they place the
 * sections, give the scroller its full height, and tell the date index bar where to jump. They
 * hold only if the real layout uses the same header height, row height and gap as the calculation
 * here.
 */
import { memo, type ReactNode, useMemo, useRef } from 'react'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import type { AppMedia } from '#app/state/album/album.ts'
import { MediaGridView } from '#app/widgets/media/single_square_tile.tsx'
import { formatTodayYesterdayOrDate } from '#common/time/format_today_yesterday_or_date.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { AlbumDateIndexBar } from './album_date_index_bar.tsx'
import { createDateIndex, groupByDate } from './album_dates.ts'
import styles from './album_grid.module.css'
import { upperBound, useScrollWindow, useShouldRenderPicture } from './use_scroll_window.ts'

interface Props {
  readonly medias: readonly AppMedia[]
  readonly showAsDay: boolean
  readonly onOpen: (item: AppMedia) => void
}

const gap = 8
const sidePadding = 20
const maxCellWidth = 138

/**
 * The album as a grid of equal cells, grouped by day or month. All heights are computed in advance, so only visible rows are
 * rendered and the user can jump to any date.
 */
export function AlbumGrid({ medias, showAsDay, onOpen }: Props) {
  const scroller = useRef<HTMLDivElement>(null)
  const view = useScrollWindow(scroller)
  const sections = useMemo(() => groupByDate(medias, showAsDay), [medias, showAsDay])
  // The date line grows with the user's text size: 50 px at scale 1, 63 px at scale 1.5.
  const header = 24 + 26 * view.textScale
  const contentWidth = Math.max(0, view.width - 2 * sidePadding)
  // Rounding up keeps cells at or below the maximum width. A view 375 px wide leaves 335 for the
  // cells, and 335 / 138 = 2.4 gives 3 columns.
  const columns = Math.max(1, Math.ceil(contentWidth / maxCellWidth))
  // Height of a square cell plus the gap below it, here (335 - 16) / 3 + 8 = 114.3. Before the
  // width is known this is 8, never 0, so dividing by it works.
  const row = (contentWidth - (columns - 1) * gap) / columns + gap
  // Holds one entry more than there are sections: the last is the end of the album.
  const tops = useMemo(() => {
    const tops = [0]
    for (const { medias } of sections) {
      const rows = Math.ceil(medias.length / columns)
      // The last row has no gap below it. Four media in 3 columns take 2 rows, so 50 + 228.7 - 8 =
      // 270.7 px.
      tops.push((tops.at(-1) as number) + header + rows * row - gap)
    }
    return tops
  }, [sections, columns, row, header])
  const index = useMemo(
    () => createDateIndex(sections, tops, { showAsDay, height: view.height }),
    [sections, tops, showAsDay, view.height],
  )

  const visibleSections: ReactNode[] = []
  // Begins with the section that contains the upper edge of the window, which is the one before
  // the first that starts below that edge.
  for (let i = Math.max(0, upperBound(tops, view.from) - 1); i < sections.length; i++) {
    const [section, top, end] = [sections[i], tops[i], tops[i + 1]]
    if (!section || top === undefined || end === undefined || top > view.to) break
    // Negative while the section starts inside the window, hence the lower limit of 0. With 350 px
    // of cells above the window, floor(350 / 114.3) = 3 rows are left out.
    const first = Math.max(0, Math.floor((view.from - top - header) / row))
    // Exclusive end. It must not be negative, because `slice` would then count from the back of
    // the list.
    const last = Math.max(first, Math.ceil((view.to - top - header) / row))
    visibleSections.push(
      <section key={section.date} className={styles.section} style={{ top, height: end - top }}>
        <h2 className={styles.date} style={{ height: header }}>
          {showAsDay ? formatTodayYesterdayOrDate(section.date) : TimeHelper.formatYM(section.date)}
        </h2>
        <div
          className={styles.cells}
          style={{ top: header + first * row, gridTemplateColumns: `repeat(${columns}, 1fr)` }}
        >
          {section.medias.slice(first * columns, last * columns).map((item) => (
            <Cell key={item.media.path} item={item} isFast={view.isFast} onOpen={onOpen} />
          ))}
        </div>
      </section>,
    )
  }
  return (
    <div className={styles.grid}>
      <div ref={scroller} className={styles.scroller} {...scrollableByKeys}>
        <div className={styles.whole} style={{ height: tops.at(-1) }}>
          {visibleSections}
        </div>
      </div>
      <AlbumDateIndexBar scroller={scroller} {...index} />
    </div>
  )
}

interface CellProps {
  readonly item: AppMedia
  readonly isFast: boolean
  readonly onOpen: (item: AppMedia) => void
}

/**
 * Scrolling renders the grid often. `memo` spares the cells whose item, `isFast` and `onOpen` are
 * unchanged.
 */
const Cell = memo(function Cell({ item, isFast, onOpen }: CellProps) {
  return useShouldRenderPicture(isFast) ? (
    <MediaGridView media={item.media} onTap={() => onOpen(item)} />
  ) : (
    <span className={styles.placeholder} />
  )
})
