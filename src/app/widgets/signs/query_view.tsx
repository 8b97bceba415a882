import type { ReactNode } from 'react'
import type { AsyncValue } from '#app/providers/async_value.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { errorText } from '#common/errors/error_text.ts'
import { S } from '#common/texts/s.ts'
import { AppLoading } from './app_loading.tsx'
import styles from './query_view.module.css'

interface Props<T> {
  readonly answer: AsyncValue<T>
  /** What to draw when the answer is there and holds nothing. */
  readonly nothing: ReactNode
  readonly isNothing?: (value: T) => boolean
  readonly onRetry: () => void
  readonly children: (value: T) => ReactNode
}

/** Draws what the core has answered. Loading, failed and nothing there look different; what was there before stays. */
export function QueryView<T>({ answer, nothing, isNothing = isEmptyList, onRetry, children }: Props<T>) {
  if (answer.value !== undefined) return isNothing(answer.value) ? nothing : children(answer.value)
  if (answer.status !== 'error') return <StillLoading />
  return (
    <div className={styles.space} role="alert">
      <p>{S.loadFailedWithError(errorText(answer.error))}</p>
      <AppButton look="secondary" text={S.retryAction} onTap={onRetry} />
    </div>
  )
}

/** Shows only to those who have to wait. */
export function StillLoading() {
  return (
    <div className={`${styles.space} ${styles.late}`} aria-busy>
      <AppLoading msg="" />
    </div>
  )
}

const isEmptyList = (value: unknown) => Array.isArray(value) && value.length === 0
