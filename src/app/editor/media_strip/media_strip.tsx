import { ArrowCircleDownIcon } from '@phosphor-icons/react/ArrowCircleDown'
import { ArrowCircleUpIcon } from '@phosphor-icons/react/ArrowCircleUp'
import { ArrowsLeftRightIcon } from '@phosphor-icons/react/ArrowsLeftRight'
import { signal } from '@preact/signals-core'
import { type RefObject, useEffect, useRef } from 'react'
import { useSignal } from '#app/layers/use_signal.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { S } from '#common/texts/s.ts'
import styles from './media_strip.module.css'
import { MediaTile } from './media_tile.tsx'
import { ReorderImages } from './reorder_images.tsx'

interface Props {
  /** Media of the entry or comment that aren't part of its text. */
  readonly medias: readonly DiaryMedia[]
  /** Called when the user taps a media file. `tile` is the tapped element, so that a menu can open beside it. */
  readonly onTap: (media: DiaryMedia, index: number, tile: HTMLElement) => void
  readonly onDelete: (media: DiaryMedia) => void
  readonly onReorder: (medias: readonly DiaryMedia[]) => void
  /** Whether the strip can be collapsed, to leave more room for the text. */
  readonly canFold?: boolean
}

/**
 * Whether strips are expanded. All strips share this until the page is reloaded, so after one was collapsed, the next entry's
 * strip is collapsed, too.
 */
const isOpen = signal(true)

/** Row of photos, videos, recordings and files below a text. */
export function MediaStrip({ medias, onTap, onDelete, onReorder, canFold = false }: Props) {
  const isShown = useSignal(isOpen) || !canFold
  const tiles = useScrollToAdded(medias.length)
  if (medias.length === 0) return null
  if (!isShown) {
    return (
      <button type="button" className={styles.expand} onClick={() => setOpen(true)}>
        <ArrowCircleUpIcon size={20} weight="bold" />
        {S.imageCountLabel(medias.length)}
      </button>
    )
  }
  const reorder = async () => {
    const sheet = <ReorderImages medias={medias} />
    const options = { halfScreen: true, showDragHandle: true, pageName: 'ReorderImages' }
    const reordered = await NavigationHelper.showBottomDialog<readonly DiaryMedia[]>(sheet, options)
    if (reordered) onReorder(reordered)
  }
  return (
    <div className={styles.strip}>
      {medias.length > 1 && (
        <div className={styles.buttons}>
          <IconButton label={S.changeOrder} onTap={reorder}>
            <ArrowsLeftRightIcon size={20} weight="bold" />
          </IconButton>
          {canFold && (
            <IconButton label={S.foldMedias} onTap={() => setOpen(false)}>
              <ArrowCircleDownIcon size={20} weight="bold" />
            </IconButton>
          )}
        </div>
      )}
      <div ref={tiles} className={styles.tiles}>
        {medias.map((media, index) => (
          <MediaTile
            key={mediaKeyOf(media) || media.path}
            media={media}
            onTap={(tile) => onTap(media, index, tile)}
            onDelete={() => onDelete(media)}
          />
        ))}
      </div>
    </div>
  )
}

/** Scrolls to newly added media, which are last in the row. If photos arrive one by one, it scrolls to the first of them. */
function useScrollToAdded(count: number): RefObject<HTMLDivElement | null> {
  const tiles = useRef<HTMLDivElement>(null)
  /** Number of tiles at the last touch. Media are only added after a touch, so all later tiles are new. */
  const oldCount = useRef(count)
  useEffect(() => {
    const [first, added] = [tiles.current?.children[0], tiles.current?.children[oldCount.current]]
    if (first && added) {
      const left = added.getBoundingClientRect().left - first.getBoundingClientRect().left
      tiles.current?.scrollTo({ left, behavior: 'smooth' })
    }
    const onPress = () => {
      oldCount.current = count
    }
    window.addEventListener('pointerdown', onPress, true)
    return () => window.removeEventListener('pointerdown', onPress, true)
  }, [count])
  return tiles
}

function setOpen(open: boolean): void {
  isOpen.value = open
}
