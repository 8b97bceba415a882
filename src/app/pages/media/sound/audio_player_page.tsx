/*
 * Shows the controls of an audio player that lives outside the page, in a provider. The page calls
 * the player's methods, and the effects come back through `audioStateProvider`, which makes the
 * page render again. Opening the page hands the media to the player with `init`. If that fails,
 * the page finds out the cause and shows it where the name would be. The player counts in
 * milliseconds, whereas the seek bar and the clock texts use seconds, so values are converted in
 * both directions.
 */
import { MusicNoteIcon } from '@phosphor-icons/react/MusicNote'
import { PauseIcon } from '@phosphor-icons/react/Pause'
import { PlayIcon } from '@phosphor-icons/react/Play'
import { QuestionIcon } from '@phosphor-icons/react/Question'
import { type MouseEvent, useEffect, useState } from 'react'
import { mediaUrls as mediaAddress } from '#app/bridge/media_urls.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import {
  choosePlaybackSpeed,
  playbackSpeedText,
} from '#app/pages/media/audio_video_controls/choose_playback_speed.ts'
import { SaveAndShareButtons } from '#app/pages/media/audio_video_controls/save_and_share_buttons.tsx'
import { SeekBar } from '#app/pages/media/audio_video_controls/seek_bar.tsx'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { audioStateProvider } from '#app/state/media/audio_player_state.ts'
import { audioPlayerProvider } from '#app/state/media/play_audio.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { failureOf, failureTexts } from '#app/widgets/pictures/use_picture_failure.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { formatDuration } from '#common/time/format_duration.ts'
import styles from './audio_player_page.module.css'

/** Page with the player for an audio file. The sound goes on after the page is closed. */
export function AudioPlayerPage({ media }: { readonly media: DiaryMedia }) {
  // Read without watching, because the page only calls methods on the player. Whatever changes on
  // screen comes from the watched state below.
  const player = useContainer().read(audioPlayerProvider)
  const { name, state, speed, position, totalDuration } = useWatch(audioStateProvider)
  // Any state other than 'playing' shows the play button, whose tap calls `resume` with this
  // page's media.
  const isPlaying = state === 'playing'
  const [failure, setFailure] = useState<string>()
  // Runs on opening and again if the player or the media changes. It has no cleanup that stops the
  // player, which lets the sound outlive the page.
  useEffect(() => {
    // `failureOf` is asked only after `init` has failed. It returns a key of `failureTexts`, whose
    // entries are functions, so the text is created at the moment it is needed.
    const showFailure = async () => setFailure(failureTexts[await failureOf(mediaAddress.url(media.path))]())
    player.init(media).catch(showFailure)
  }, [player, media])

  // `currentTarget` is taken from the event right away, because React resets it once the handler
  // has returned to its caller. The speed menu gets this element.
  const changeSpeed = async ({ currentTarget }: MouseEvent<HTMLElement>) => {
    const speed = await choosePlaybackSpeed(currentTarget)
    // Null means that no speed was chosen, so the current one stays.
    if (speed !== null) player.setSpeed(speed)
  }
  // A total of 180000 ms gives 180 seconds. While the player reports 0, the duration stored with
  // the media is used instead.
  const duration = totalDuration / 1000 || media.duration
  return (
    <div className={styles.page}>
      <VomoAppBar
        title={S.audio}
        actions={
          <>
            <IconButton
              label={S.qA}
              onTap={() => void NavigationHelper.showGotWarn({ content: S.continuePlaybackAfterReturn })}
            >
              <QuestionIcon size={22} />
            </IconButton>
            <SaveAndShareButtons media={media} kind="audio" />
          </>
        }
      />
      <div className={styles.cover}>
        <span className={styles.square}>
          <MusicNoteIcon size="33%" />
        </span>
      </div>
      <p className={styles.name} role="status">
        {name || failure}
      </p>
      <div className={styles.progress}>
        <SeekBar
          position={position / 1000}
          duration={duration}
          onSeek={(seconds) => player.seek(seconds * 1000)}
        />
        <div className={styles.times}>
          <span>{formatDuration(position / 1000)}</span>
          <span>{formatDuration(duration)}</span>
        </div>
      </div>
      <div className={styles.buttons}>
        <button
          type="button"
          className={styles.play}
          aria-label={isPlaying ? S.recordPause : S.play}
          onClick={() => (isPlaying ? player.pause() : void player.resume(media))}
        >
          {isPlaying ? <PauseIcon size={32} weight="fill" /> : <PlayIcon size={32} weight="fill" />}
        </button>
        <button type="button" className={styles.speed} aria-label={S.playbackSpeed} onClick={changeSpeed}>
          {playbackSpeedText(speed)}
        </button>
      </div>
    </div>
  )
}
