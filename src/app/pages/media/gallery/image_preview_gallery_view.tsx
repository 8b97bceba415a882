import { DotsThreeVerticalIcon } from '@phosphor-icons/react/DotsThreeVertical'
import { XIcon } from '@phosphor-icons/react/X'
import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useLayer, usePopGuard } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { VideoPlayer } from '#app/pages/media/video/video_player.tsx'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import styles from './image_preview_gallery_view.module.css'
import { LivePhotoPlayer } from './live_photo_player.tsx'
import { Pictures } from './pictures.ts'
import type { VideoSlot } from './video_slots.ts'

interface Props {
  readonly medias: readonly DiaryMedia[]
  readonly index: number
  /** Stands below the open picture, together with the bar above it. */
  readonly about?: ((index: number) => ReactNode) | undefined
}

/** Pictures and films on the whole screen. A tap shows what can be done with them. */
export function ImagePreviewGalleryView({ medias, index, about }: Props) {
  const { layer } = useLayer()
  const room = useRef<HTMLDivElement>(null)
  const pictures = useRef<Pictures>(undefined)
  const [current, turnTo] = useState(index)
  const [isBarShown, showBar] = useState(false)
  const [films, drawFilms] = useState<readonly VideoSlot[]>([])

  useEffect(() => {
    const opened = new Pictures({
      room: room.current as HTMLDivElement,
      medias,
      index,
      isOnTop: () => layers.layers.value.at(-1) === layer,
      onTurn: turnTo,
      onTap: () => showBar((isShown) => !isShown),
      onClose: () => showBar(false),
    })
    pictures.current = opened
    const endFilms = opened.films.subscribe(drawFilms)
    let isDrawn = true
    void opened.gone.then(() => isDrawn && layers.maybePop())
    return () => {
      isDrawn = false
      endFilms()
      opened.dispose()
    }
  }, [medias, index, layer])

  // Whichever way it is closed, the picture goes back to its place first.
  const close = useCallback(async () => {
    await pictures.current?.close()
    return true
  }, [])
  usePopGuard(close)

  const media = medias[current]
  const isFilm = media?.mediaType === 'video'
  return (
    <div ref={room} className={styles.room}>
      {medias.length === 1 && media && <ScreenReaderTitle text={DiaryMedia.title(media)} />}
      <div className={styles.above} data-shown={isBarShown && !isFilm} inert={!isBarShown || isFilm}>
        <VomoAppBar
          darkStatusBar={false}
          leading={
            <IconButton label={S.close} onTap={NavigationHelper.maybePop}>
              <XIcon size={22} />
            </IconButton>
          }
          title={medias.length > 1 ? `${current + 1}/${medias.length}` : undefined}
          actions={
            <IconButton label={S.moreActions} onTap={() => media && void NavigationHelper.shareImage(media)}>
              <DotsThreeVerticalIcon size={24} weight="bold" />
            </IconButton>
          }
        />
      </div>
      {about && (
        <div className={styles.below} data-shown={isBarShown} inert={!isBarShown}>
          {about(current)}
        </div>
      )}
      {films.map(({ media, place, isOpen, isKnown }) =>
        createPortal(
          media.mediaType === 'livePhoto' ? (
            <LivePhotoPlayer media={media} isKnown={isKnown === true} />
          ) : (
            <VideoPlayer media={media} isOpen={isOpen} />
          ),
          place,
          media.path,
        ),
      )}
    </div>
  )
}
