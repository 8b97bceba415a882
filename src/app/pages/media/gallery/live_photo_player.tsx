import { useCallback, useEffect, useRef, useState } from 'react'
import { BugHelper } from '#app/bridge/bug_helper.ts'
import { media as mediaAddress } from '#app/bridge/media.ts'
import { haptics } from '#app/layers/haptics.ts'
import { LivePhotoView } from '#app/widgets/media/media_signs.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import styles from './live_photo_player.module.css'
import { onLongPress } from './on_long_press.ts'

interface Props {
  readonly media: DiaryMedia
  /** It has moved already: from now on a tick under the finger says that it does. */
  readonly isKnown: boolean
}

/**
 * The film of a photo, over its picture. It plays once by itself, and as long as a finger rests on it. When it stands
 * still the picture is seen, which is sharper.
 */
export function LivePhotoPlayer({ media: { thumbnailPath }, isKnown }: Props) {
  const video = useRef<HTMLVideoElement>(null)
  const wasPlayed = useRef(isKnown)
  const [isPlaying, setPlaying] = useState(false)

  const play = useCallback(() => {
    const film = video.current
    if (!film?.paused || film.readyState < film.HAVE_CURRENT_DATA) return
    if (wasPlayed.current) haptics.lightImpact()
    wasPlayed.current = true
    film.play().catch(() => {})
  }, [])

  useEffect(() => {
    // The picture below takes the finger, so that it can be turned, moved and zoomed as any other.
    const picture = video.current?.parentElement?.parentElement
    const stop = () => {
      if (!video.current) return
      video.current.pause()
      video.current.currentTime = 0
    }
    return picture ? onLongPress(picture, play, stop) : undefined
  }, [play])

  return (
    <>
      {thumbnailPath && (
        // biome-ignore lint/a11y/useMediaCaption: nobody writes captions for the photos of a diary
        <video
          ref={video}
          className={styles.film}
          data-playing={isPlaying}
          src={mediaAddress.url(thumbnailPath)}
          preload="auto"
          playsInline
          onCanPlay={() => wasPlayed.current === isKnown && play()}
          onPlaying={() => setPlaying(true)}
          onPause={() => setPlaying(false)}
          onError={({ currentTarget }) =>
            BugHelper.report(new Error(`[LivePhoto] initialize failed: ${currentTarget.error?.message}`))
          }
        />
      )}
      {!isPlaying && <LivePhotoView />}
    </>
  )
}
