/*
 * Joins the PhotoSwipe gallery, which draws the pictures and handles gestures, to React, which
 * draws the bars and the players. The gallery reports turns, taps and closing through callbacks,
 * and publishes elements into which the players are rendered as portals. Closing works from both
 * sides: leaving the page first closes the gallery, and a gallery that closes by itself asks for
 * the page to be left.
 */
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
import { PhotoSwipeGallery } from './photo_swipe_gallery.ts'
import type { VideoPortalTarget } from './video_portal_targets.ts'

interface Props {
  readonly medias: readonly DiaryMedia[]
  readonly index: number
  /** Returns content to show below the open picture. It is shown and hidden together with the app bar. */
  readonly about?: ((index: number) => ReactNode) | undefined
}

/** Full-screen gallery of pictures and videos. A tap shows or hides the app bar. */
export function ImagePreviewGalleryView({ medias, index, about }: Props) {
  const { layer } = useLayer()
  const room = useRef<HTMLDivElement>(null)
  // A ref, so that `close` can stay the same function and still reach the newest gallery.
  const pictures = useRef<PhotoSwipeGallery>(undefined)
  // `index` only gives the start; afterwards `onTurn` keeps this in step with the gallery.
  const [current, setCurrent] = useState(index)
  const [isBarShown, showBar] = useState(false)
  const [videos, setVideos] = useState<readonly VideoPortalTarget[]>([])

  useEffect(() => {
    // A new `medias` array, even with equal contents, disposes of the gallery and builds another
    // that opens at `index`, not at `current`. Callers therefore need to pass a stable array.
    const gallery = new PhotoSwipeGallery({
      container: room.current as HTMLDivElement,
      medias,
      index,
      // Evaluated anew at each key press, so a layer opened later is noticed.
      isOnTop: () => layers.layers.value.at(-1) === layer,
      onTurn: setCurrent,
      // The updater form is needed because this callback outlives the render that created it.
      onTap: () => showBar((isShown) => !isShown),
      onClose: () => showBar(false),
    })
    pictures.current = gallery
    // Subscribing also delivers the present value immediately, so targets made in the constructor
    // aren't missed.
    const unsubscribe = gallery.videos.subscribe(setVideos)
    let isMounted = true
    void gallery.closed.then(() => isMounted && layers.maybePop())
    return () => {
      // Must come before `dispose`, which also makes `closed` resolve. Otherwise `maybePop` would
      // be called for a page that is already gone.
      isMounted = false
      unsubscribe()
      gallery.dispose()
    }
  }, [medias, index, layer])

  // However the gallery's page is closed, the picture first returns to its thumbnail.
  const close = useCallback(async () => {
    // If a gesture has already closed the gallery, its promise is resolved and this doesn't wait
    // for a second animation.
    await pictures.current?.close()
    return true
  }, [])
  usePopGuard(close)

  const media = medias[current]
  // Keeps the app bar hidden and inert over a video whatever `isBarShown` says, while the content
  // from `about` follows `isBarShown` alone.
  const isVideo = media?.mediaType === 'video'
  return (
    <div ref={room} className={styles.room}>
      {medias.length === 1 && media && <ScreenReaderTitle text={DiaryMedia.title(media)} />}
      <div className={styles.above} data-shown={isBarShown && !isVideo} inert={!isBarShown || isVideo}>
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
      {videos.map(({ media, element, isOpen, wasOpened }) =>
        createPortal(
          media.mediaType === 'livePhoto' ? (
            <LivePhotoPlayer media={media} wasOpened={wasOpened === true} />
          ) : (
            <VideoPlayer media={media} isOpen={isOpen} />
          ),
          element,
          media.path,
        ),
      )}
    </div>
  )
}
