/*
 * Shows a voice recorder as a layer and returns what was recorded to the code that opened it. One
 * `Recording` lives as long as the page. Its `info` signal drives the clock and decides whether
 * the main button starts or stops. The stop and cancel buttons both end in `close`, which stops a
 * running recording before it closes the layer, either with the recording's info or with
 * undefined.
 */
import type { Icon } from '@phosphor-icons/react'
import { MicrophoneIcon } from '@phosphor-icons/react/Microphone'
import { PauseIcon } from '@phosphor-icons/react/Pause'
import { StopIcon } from '@phosphor-icons/react/Stop'
import { XIcon } from '@phosphor-icons/react/X'
import { useCallback, useEffect, useRef, useState } from 'react'
import { Recording } from '#app/device/recording/recording.ts'
import { haptics } from '#app/layers/haptics.ts'
import { useLayer, usePopGuard } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { useSignal } from '#app/layers/use_signal.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { formatDuration } from '#common/time/format_duration.ts'
import styles from './record_page.module.css'

/** If the user cancels a recording that is shorter than this many seconds, it is discarded without a question. */
const minSecondsToConfirm = 10

/** Voice recorder. Only its own buttons close it, so that no accidental swipe ends a recording. */
export function RecordPage() {
  const { layer } = useLayer()
  // The initializer runs only for the first render, so the renders caused by the ticking clock
  // keep using the same recording.
  const [recording] = useState(() => new Recording())
  const { state, duration } = useSignal(recording.info)
  // A ref changes at once, without waiting for a render. A second tap during the `await` in
  // `close` therefore already sees it and returns.
  const isClosing = useRef(false)
  usePopGuard(useCallback(() => false, []))
  // Stops the recording, however the recorder is closed.
  useEffect(() => () => void recording.stop(), [recording])

  // Closes the layer at most once. The recording must be stopped first, because `stop` supplies
  // the info that the layer returns. If nothing was started, there is nothing to stop and the
  // result is undefined even when `isKept` is true.
  const close = async (isKept: boolean) => {
    if (isClosing.current) return
    isClosing.current = true
    const isRunning = state !== 'none'
    const info = isRunning ? await recording.stop() : undefined
    layers.close(layer, isKept ? info : undefined)
  }
  const cancel = async () => {
    const dialog = { content: S.discardRecorded, confirm: S.discard, cancel: S.recordResume }
    // At 9 seconds the first condition holds and the page closes without a dialog; at exactly 10
    // the user is asked. If the user declines, nothing here has touched the recording, so it
    // continues as it was.
    if (duration < minSecondsToConfirm || (await NavigationHelper.showWarn(dialog))) await close(false)
  }
  const isPaused = state === 'paused'
  return (
    <div className={styles.sheet}>
      <ScreenReaderTitle text={S.record} />
      <p className={styles.hint}>{S.recordForegroundHint}</p>
      <p className={styles.clock} role="timer">
        {formatDuration(duration)}
      </p>
      <div className={styles.buttons}>
        <RoundButton icon={XIcon} label={S.cancel} onTap={cancel} />
        {state === 'none' ? (
          <RoundButton
            isMain
            icon={MicrophoneIcon}
            label={S.recordTapToStart}
            onTap={() => recording.start()}
          />
        ) : (
          <RoundButton isMain icon={StopIcon} label={S.recordTapToStop} onTap={() => close(true)} />
        )}
        {state !== 'none' && (
          <RoundButton
            icon={isPaused ? MicrophoneIcon : PauseIcon}
            label={isPaused ? S.recordResume : S.recordPause}
            onTap={() => (isPaused ? recording.resume() : recording.pause())}
          />
        )}
      </div>
    </div>
  )
}

interface ButtonProps {
  readonly icon: Icon
  readonly label: string
  readonly isMain?: boolean
  readonly onTap: () => unknown
}

function RoundButton({ icon: Icon, label, isMain = false, onTap }: ButtonProps) {
  const tap = () => {
    // The feedback comes before the action and doesn't wait for it, as `onTap` may return a
    // promise that takes long.
    haptics.selectionClick()
    void onTap()
  }
  return (
    <button type="button" className={styles.button} data-main={isMain} onClick={tap}>
      <span className={styles.disc}>
        <Icon size={isMain ? 30 : 20} weight={isMain || Icon === PauseIcon ? 'fill' : 'bold'} />
      </span>
      {label}
    </button>
  )
}
