/*
 * Watches the `loadingCover` signal and lays a modal cover over the app while it has content. The
 * cover shows either the caller's own view or a spinner with a message.
 */
import { useRef } from 'react'
import { isLocked } from '#app/bridge/lock.ts'
import { useLayerFocus } from '#app/layers/use_layer_focus.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { type LoadingCoverContent, loadingCover } from '#app/layers/with_loading_cover.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { ProgressBar } from '#app/widgets/feedback/progress_bar.tsx'
import { AppLoading } from '#app/widgets/feedback/spinner_with_message.tsx'
import { S } from '#common/texts/s.ts'
import styles from './loading_cover.module.css'

/** Covers the whole app while a task runs that the user must not interrupt. */
export function LoadingCover() {
  const shown = useSignal(loadingCover)
  // `Cover` is mounted only while there is content, so its focus handling starts and ends with the
  // task.
  return shown && <Cover {...shown} />
}

/**
 * `view` replaces everything else, including the cancel button. Without it, the progress bar
 * depends on `onCancel`: a `share` alone shows no bar. With `onCancel` and a share of 0.4, the bar
 * stands at 40%.
 */
function Cover({ text, share, onCancel, view }: LoadingCoverContent) {
  const cover = useRef<HTMLDivElement>(null)
  useLayerFocus(cover, true)
  return (
    <div
      ref={cover}
      className={styles.cover}
      role="alertdialog"
      aria-modal
      aria-busy
      tabIndex={-1}
      inert={useSignal(isLocked)}
    >
      {view ?? (
        <AppLoading msg={text}>
          {onCancel && (
            <div className={styles.progress}>
              {/* Keeps its space until the amount of work is known. */}
              <div style={{ visibility: share === undefined ? 'hidden' : 'visible' }}>
                <ProgressBar label={text} share={share ?? 0} />
              </div>
              <AppButton look="secondary" text={S.cancel} onTap={onCancel} />
            </div>
          )}
        </AppLoading>
      )}
    </div>
  )
}
