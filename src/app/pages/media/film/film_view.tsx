/*
 * Plays one film with its own controls laid over a bare video element, or shows a failure text in
 * the element's place. Buttons and the seek bar only give commands to the element, and its play,
 * pause, time and error events write the React state that the controls are drawn from. That state
 * also decides when the controls fade and when the device is kept awake. Repairing is separate
 * from playback: it looks up the file, asks the user, and then starts a new sync.
 */
import { CornersOutIcon } from '@phosphor-icons/react/CornersOut'
import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { PauseIcon } from '@phosphor-icons/react/Pause'
import { PlayIcon } from '@phosphor-icons/react/Play'
import { WrenchIcon } from '@phosphor-icons/react/Wrench'
import { XIcon } from '@phosphor-icons/react/X'
import { type MouseEvent, useEffect, useRef, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { media as mediaAddress } from '#app/bridge/media.ts'
import { keepAwake } from '#app/device/keep_awake.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { chooseSpeed } from '#app/pages/media/choose_speed.ts'
import { SeekBar } from '#app/pages/media/seek_bar.tsx'
import { TakeOutButtons } from '#app/pages/media/take_out_buttons.tsx'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { audioPlayerProvider } from '#app/state/media/audio_player_helper.ts'
import { reSyncImage } from '#app/state/sync/run_sync.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { failureTexts, reasonOf } from '#app/widgets/pictures/use_picture_failure.ts'
import { formatSize } from '#common/files/format_size.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { nameOf } from '#common/files/name_of.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { formatDuration } from '#common/time/format_duration.ts'
import styles from './film_view.module.css'

interface Props {
  readonly media: DiaryMedia
  /** False for a neighbour of the open page: it waits, and is silent. */
  readonly isOpen?: boolean
}

/** How long the buttons stay over a film that plays. */
const glance = 3000

/** A film on the whole screen, with its buttons. It begins when it is told to. */
export function FilmView({ media, isOpen = true }: Props) {
  const container = useContainer()
  const view = useRef<HTMLDivElement>(null)
  const video = useRef<HTMLVideoElement>(null)
  const [isPlaying, setPlaying] = useState(false)
  // Starts as true, so the device is kept awake from opening until the first pause, even before
  // the film plays.
  const [isAwake, setAwake] = useState(true)
  const [time, setTime] = useState({ position: 0, duration: media.duration })
  // While this is undefined the video exists. A text replaces the video and removes the lower
  // controls, but the upper bar with its close button stays.
  const [failure, setFailure] = useState<string>()
  const [areButtonsShown, showButtons] = useState(true)
  const { path, thumbnailPath } = media

  // React runs what `keepAwake` returned as the cleanup when either value changes or the view goes
  // away. Checking `isOpen` matters because a neighbour that has never played still has `isAwake`
  // set to true.
  useEffect(() => (isOpen && isAwake ? keepAwake() : undefined), [isOpen, isAwake])
  useEffect(() => {
    if (!isOpen) video.current?.pause()
  }, [isOpen])
  useEffect(() => {
    if (!isPlaying || !areButtonsShown) return
    // Showing the buttons again or resuming starts a full new wait: if playback starts at 0 s they
    // hide at 3 s, and if a tap brings them back at 5 s they hide at 8 s. A pause clears the timer
    // through the cleanup.
    const timer = setTimeout(() => showButtons(false), glance)
    return () => clearTimeout(timer)
  }, [isPlaying, areButtonsShown])

  const follow = () => {
    // The cast holds because only the video's own events call this, so the element is mounted.
    const { currentTime, duration } = video.current as HTMLVideoElement
    // An element's duration is NaN before its metadata arrives and can be Infinity for a stream,
    // so the stored duration stands in for both.
    setTime({ position: currentTime, duration: Number.isFinite(duration) ? duration : media.duration })
  }
  const onPlay = () => {
    // Set from the event and not in `toggle`, so the button also stays right when the film ends or
    // the effect above pauses it.
    setPlaying(true)
    setAwake(true)
    container.read(audioPlayerProvider).pause()
  }
  const onPause = () => {
    setPlaying(false)
    setAwake(false)
    showButtons(true)
  }
  const onError = async () => {
    // Read before the wait, because the element may be gone once the reason is known.
    const { src = '', error } = video.current ?? {}
    const why = await reasonOf(src)
    // The browser's message can be empty. Filtering it out then leaves one line without a trailing
    // line break.
    setFailure([failureTexts[why](), error?.message].filter(Boolean).join('\n'))
  }
  // `play()` rejects when a pause interrupts it or the film can't load. Nothing needs undoing
  // then, because `isPlaying` only changes with the events.
  const toggle = () => void (isPlaying ? video.current?.pause() : video.current?.play().catch(() => {}))
  const changeSpeed = async ({ currentTarget }: MouseEvent<HTMLElement>) => {
    const speed = await chooseSpeed(currentTarget)
    // Null leaves the speed as it was. The element is checked again because it may have
    // disappeared while the choice was open.
    if (speed !== null && video.current) video.current.playbackRate = speed
  }
  // Enlarges the surrounding element and not the video itself, so that these buttons remain
  // visible in full screen.
  const fillScreen = () =>
    void (document.fullscreenElement ? document.exitFullscreen() : view.current?.requestFullscreen())

  return (
    <div ref={view} className={styles.view}>
      {failure === undefined ? (
        // biome-ignore lint/a11y/useMediaCaption: nobody writes captions for the films of a diary
        <video
          ref={video}
          className={styles.film}
          src={mediaAddress.url(path)}
          poster={thumbnailPath ? mediaAddress.stillUrl(thumbnailPath, 1080, 0) : undefined}
          preload={isOpen ? 'metadata' : 'none'}
          playsInline
          onPlay={onPlay}
          onPause={onPause}
          onTimeUpdate={follow}
          onDurationChange={follow}
          onError={onError}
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
              <TakeOutButtons path={path} kind="video" />
            </>
          }
        />
      </div>
      {failure === undefined && (
        <div className={styles.below} data-shown={areButtonsShown}>
          <SeekBar
            {...time}
            onSeek={(position) => {
              if (video.current) video.current.currentTime = position
              // Moves the bar at once instead of waiting for the next time event, and keeps the
              // duration.
              setTime({ ...time, position })
            }}
          />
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
              <IconButton label={S.fullScreen} onTap={fillScreen}>
                <CornersOutIcon size={22} />
              </IconButton>
            )}
          </div>
        </div>
      )}
    </div>
  )
}

/** A film that has come from another device in part, or not at all. */
async function repair({ path, thumbnailPath }: DiaryMedia): Promise<void> {
  // A size of null means that the file wasn't found, and the warning then says so in place of name
  // and size.
  const { size } = await core.media.whereIs(path)
  const file = size === null ? S.fileNotFound : `${nameOf(path)}(${formatSize(size)})`
  const isSure = await NavigationHelper.showWarn({
    title: S.repairVideo,
    content: S.repairVideoDesc(file),
    confirm: S.repair,
  })
  if (isSure) await reSyncImage(path, thumbnailPath)
}
