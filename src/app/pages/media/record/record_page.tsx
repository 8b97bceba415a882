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

/** In seconds: nobody mourns a shorter recording. */
const worthAsking = 10

/** Records what the person says. Only its buttons close it, so that no slip of a finger ends a recording. */
export function RecordPage() {
  const { layer } = useLayer()
  const [recording] = useState(() => new Recording())
  const { state, duration } = useSignal(recording.info)
  const isEnding = useRef(false)
  usePopGuard(useCallback(() => false, []))
  // Whatever else takes the sheet away ends it too.
  useEffect(() => () => void recording.stop(), [recording])

  const close = async (isWanted: boolean) => {
    if (isEnding.current) return
    isEnding.current = true
    const isRunning = state !== 'none'
    const info = isRunning ? await recording.stop() : undefined
    layers.close(layer, isWanted ? info : undefined)
  }
  const cancel = async () => {
    const question = { content: S.discardRecorded, confirm: S.discard, cancel: S.recordResume }
    if (duration < worthAsking || (await NavigationHelper.showWarn(question))) await close(false)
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
