/*
 * Lays out the whole album as a masonry in advance, then renders just the pictures near the
 * visible part. The layout is recomputed when the media, the width, the text size or the caption
 * setting changes, while scrolling merely picks another range from it. Pictures are placed
 * absolutely inside an element as high as the whole layout, so the scrollbar fits the full album.
 */
import { memo, type ReactNode, useMemo, useRef } from 'react'
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import type { AppMedia } from '#app/state/album/album.ts'
import { albumConfigProvider } from '#app/state/album/album_preferences.ts'
import { MediaContent } from '#app/widgets/media/media_grid_view.tsx'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './album_flow_list_view.module.css'
import { createCaptionMeasure } from './caption_measure.ts'
import { layOutMasonry, type MasonryItem, masonryColumns, masonryGap } from './masonry_layout.ts'
import { upperBound, useBegun, useScrollWindow } from './use_scroll_window.ts'

interface Props {
  readonly medias: readonly AppMedia[]
  readonly onOpen: (item: AppMedia) => void
}

/**
 * Space in pixels left free on both the left and the right, so a width of 375 leaves 343 for the
 * columns.
 */
const sides = 16

/** The album as it comes, each picture in its own shape, with what its entry says. */
export function AlbumFlowListView({ medias, onOpen }: Props) {
  const scroller = useRef<HTMLDivElement>(null)
  const { from, to, width, letter, isFast } = useScrollWindow(scroller)
  const hasWords = useWatch(albumConfigProvider, ({ showDateAndEvent }) => showDateAndEvent)
  // Memoized because the layout below depends on this object's identity. A new object for each
  // render would lay out the album again on every scroll.
  const room = useMemo(() => masonryColumns(Math.max(0, width - 2 * sides)), [width])
  // Empty during the first render, when the scroller isn't mounted and has no width yet. Captions
  // are measured only if they are shown, and `Print` gets the same `hasWords`, so the reserved
  // height matches its content.
  const places = useMemo(() => {
    if (!scroller.current || room.width === 0) return []
    return layOutMasonry(
      medias,
      room,
      hasWords ? createCaptionMeasure(scroller.current, room.column, letter) : null,
    )
  }, [medias, room, hasWords, letter])
  const tops = useMemo(() => places.map(({ top }) => top), [places])
  // Height of the tallest picture, which limits how far above the window the search has to begin.
  const highest = useMemo(() => places.reduce((most, { height }) => Math.max(most, height), 0), [places])
  const end = places.slice(-room.columns).reduce((last, { top, height }) => Math.max(last, top + height), 0)

  const drawn: ReactNode[] = []
  // With `from` at 1000 and a tallest picture of 400, anything that starts above 600 has ended
  // before the window and is skipped.
  for (let i = upperBound(tops, from - highest); i < places.length; i++) {
    const place = places[i] as MasonryItem
    // Stopping here relies on `tops` being in ascending order.
    if (place.top > to) break
    // Neighbouring columns end at different heights, so a picture that ends too early says nothing
    // about the next one. The loop has to go on.
    if (place.top + place.height < from) continue
    const { path } = place.item.media
    const left = place.column * (room.column + masonryGap)
    drawn.push(
      <Print key={path} {...place} left={left} width={room.column} {...{ hasWords, isFast, onOpen }} />,
    )
  }
  return (
    <div ref={scroller} className={styles.scroller} {...scrollsByKeys}>
      <div className={styles.whole} style={{ height: end }}>
        {drawn}
      </div>
    </div>
  )
}

interface PrintProps extends MasonryItem {
  readonly left: number
  readonly width: number
  readonly hasWords: boolean
  readonly isFast: boolean
  readonly onOpen: (item: AppMedia) => void
}

/**
 * `memo` compares the props one by one, so a picture that stays in view isn't rendered again while
 * scrolling, as long as `onOpen` keeps its identity.
 */
const Print = memo(function Print({ item, top, left, width, height, mediaHeight, ...props }: PrintProps) {
  const { lines, hasWords, isFast, onOpen } = props
  const { media, owner } = item
  // The button has its final place and size at once. The costlier media content waits for
  // `useBegun`.
  const isBegun = useBegun(isFast)
  return (
    <button
      type="button"
      className={styles.print}
      style={{ top, left, width, height }}
      aria-label={DiaryMedia.title(media)}
      onClick={() => onOpen(item)}
    >
      <span className={styles.media} style={{ height: mediaHeight }}>
        {isBegun && <MediaContent media={media} radius={0} />}
      </span>
      {hasWords && (
        <span className={styles.about}>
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
