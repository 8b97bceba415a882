import { useCallback, useEffect, useRef, useState } from 'react'
import { mediaUrls as mediaAddress } from '#app/bridge/media_urls.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { haptics } from '#app/layers/haptics.ts'
import { LivePhotoView } from '#app/widgets/media/type_badges/media_type_icon.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import styles from './live_photo_player.module.css'
import { onLongPress } from './on_long_press.ts'

interface Props {
  readonly media: DiaryMedia
  /** Whether the user has opened this live photo before. Then even its first playback makes the phone vibrate. */
  readonly wasOpened: boolean
}

/**
 * Plays the video of a live photo on top of its still picture: once when the photo opens, and again while the user holds the
 * photo. Otherwise the still picture is visible, which is sharper.
 */
export function LivePhotoPlayer({ media: { thumbnailPath }, wasOpened }: Props) {
  const video = useRef<HTMLVideoElement>(null)
  const hasPlayed = useRef(wasOpened)
  const [isPlaying, setPlaying] = useState(false)

  const play = useCallback(() => {
    const element = video.current
    if (!element?.paused || element.readyState < element.HAVE_CURRENT_DATA) return
    if (hasPlayed.current) haptics.lightImpact()
    hasPlayed.current = true
    element.play().catch(() => {})
  }, [])

  useEffect(() => {
    // Listens for long presses on the picture below the video, so that the user can still swipe, move and zoom that picture.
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
          className={styles.video}
          data-playing={isPlaying}
          src={mediaAddress.url(thumbnailPath)}
          preload="auto"
          playsInline
          onCanPlay={() => hasPlayed.current === wasOpened && play()}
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
