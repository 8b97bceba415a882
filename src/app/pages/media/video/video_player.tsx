/*
 * Lays the app's own controls over a `<video>` element and lets the user repair a file that
 * doesn't play. Playback itself belongs to `useVideoPlayer`: its `video` props go onto the
 * element, and its time, failure and functions feed the controls. The component adds the
 * visibility of the buttons, which depends on playback, a timer and taps on the video. Once there
 * is a failure, its text takes the place of the video and the lower controls disappear, while the
 * upper bar with the repair button stays in the page.
 */
import { CornersOutIcon } from '@phosphor-icons/react/CornersOut'
import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { PauseIcon } from '@phosphor-icons/react/Pause'
import { PlayIcon } from '@phosphor-icons/react/Play'
import { WrenchIcon } from '@phosphor-icons/react/Wrench'
import { XIcon } from '@phosphor-icons/react/X'
import { type MouseEvent, useEffect, useRef, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { mediaUrls as mediaAddress } from '#app/bridge/media_urls.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { choosePlaybackSpeed } from '#app/pages/media/audio_video_controls/choose_playback_speed.ts'
import { SaveAndShareButtons } from '#app/pages/media/audio_video_controls/save_and_share_buttons.tsx'
import { SeekBar } from '#app/pages/media/audio_video_controls/seek_bar.tsx'
import { reSyncImage } from '#app/state/sync/start_sync.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { placeholderBackgroundOf } from '#app/widgets/pictures/diary_image.tsx'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { formatSize } from '#common/files/format_size.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { formatDuration } from '#common/time/format_duration.ts'
import { useVideoPlayer } from './use_video_player.ts'
import styles from './video_player.module.css'

interface Props {
  readonly media: DiaryMedia
  /** False for a video that is only next to the open one in the gallery. Such a video is paused and not loaded yet. */
  readonly isOpen?: boolean
}

/** Time in ms after which the player's buttons hide during playback. */
const hideDelay = 3000

/** Full-screen video player with its controls. The video doesn't start by itself. */
export function VideoPlayer({ media, isOpen = true }: Props) {
  // Full screen is requested for this container and not for the `<video>`, since the browser would
  // otherwise show the video without the controls around it.
  const view = useRef<HTMLDivElement>(null)
  const { isPlaying, time, failure, toggle, seek, setSpeed, video } = useVideoPlayer(media, isOpen)
  const [areButtonsShown, showButtons] = useState(true)
  const { path, thumbnailPath } = media

  // Brings the buttons back whenever playback stops, also when it ends by itself. Otherwise a
  // video that stops with hidden buttons would show no way to go on.
  useEffect(() => {
    if (!isPlaying) showButtons(true)
  }, [isPlaying])
  // Starts a new countdown when playback starts or the buttons reappear. If playback starts at 0
  // ms, the buttons hide at 3000 ms; a tap at 5000 ms shows them again until 8000 ms. A pause or a
  // tap that hides them earlier runs the cleanup, so an old timer can't hide buttons that were
  // shown later. Other actions, such as seeking, don't restart the countdown.
  useEffect(() => {
    if (!isPlaying || !areButtonsShown) return
    const timer = setTimeout(() => showButtons(false), hideDelay)
    return () => clearTimeout(timer)
  }, [isPlaying, areButtonsShown])

  // The element is taken from the event before the first `await`, because React resets
  // `currentTarget` after the handler has run.
  const changeSpeed = async ({ currentTarget }: MouseEvent<HTMLElement>) => {
    const speed = await choosePlaybackSpeed(currentTarget)
    // Null means that the user chose nothing. The speed then stays as it is.
    if (speed !== null) setSpeed(speed)
  }
  // The document knows which element is in full screen, so no state is kept here that could become
  // outdated when the user leaves full screen with a key or gesture.
  const toggleFullScreen = () =>
    void (document.fullscreenElement ? document.exitFullscreen() : view.current?.requestFullscreen())

  return (
    <div ref={view} className={styles.view}>
      {failure === undefined ? (
        <video
          {...video}
          className={styles.video}
          style={{ backgroundImage: thumbnailPath ? placeholderBackgroundOf(thumbnailPath) : undefined }}
          src={mediaAddress.url(path)}
          poster={thumbnailPath ? mediaAddress.thumbnailUrl(thumbnailPath, 1080, 0) : undefined}
          preload={isOpen ? 'metadata' : 'none'}
          playsInline
          onClick={() => showButtons(!areButtonsShown)}
        />
      ) : (
        <p className={styles.failure}>{failure}</p>
      )}
      <div className={styles.above} data-shown={areButtonsShown}>
        <VomoAppBar
          darkStatusBar={false}
          leading={
            <IconButton label={S.close} onTap={NavigationHelper.maybePop}>
              <XIcon size={22} />
            </IconButton>
          }
          actions={
            <>
              {!isWebLink(path) && (
                <IconButton label={S.repairVideo} onTap={() => void repair(media)}>
                  <WrenchIcon size={22} />
                </IconButton>
              )}
              <SaveAndShareButtons media={media} kind="video" />
            </>
          }
        />
      </div>
      {failure === undefined && (
        <div className={styles.below} data-shown={areButtonsShown}>
          <SeekBar {...time} onSeek={seek} />
          <div className={styles.buttons}>
            <IconButton label={isPlaying ? S.recordPause : S.play} onTap={toggle}>
              {isPlaying ? <PauseIcon size={24} weight="fill" /> : <PlayIcon size={24} weight="fill" />}
            </IconButton>
            <span className={styles.time}>
              {formatDuration(time.position)} / {formatDuration(time.duration)}
            </span>
            <button type="button" className={styles.speed} aria-label={S.playbackSpeed} onClick={changeSpeed}>
              <GearSixIcon size={22} />
            </button>
            {document.fullscreenEnabled && (
              <IconButton label={S.fullScreen} onTap={toggleFullScreen}>
                <CornersOutIcon size={22} />
              </IconButton>
            )}
          </div>
        </div>
      )}
    </div>
  )
}

/**
 * Offers to download a video again with the user's sync service, if it can't be played because its file is missing or
 * incomplete.
 */
async function repair({ path, thumbnailPath }: DiaryMedia): Promise<void> {
  // A size of null means that the file wasn't found. The question then says so instead of naming
  // the file and its size. The size lets the user judge whether the file is incomplete.
  const { size } = await core.media.locate(path)
  const file = size === null ? S.fileNotFound : `${fileNameOf(path)}(${formatSize(size)})`
  const isSure = await NavigationHelper.showWarn({
    title: S.repairVideo,
    content: S.repairVideoDesc(file),
    confirm: S.repair,
  })
  // Nothing is downloaded before the user agrees. The thumbnail's path goes along with the
  // video's.
  if (isSure) await reSyncImage(path, thumbnailPath)
}
