import type { ReactNode } from 'react'
import type { AsyncValue } from '#app/providers/async_value.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { S } from '#common/texts/s.ts'
import styles from './query_view.module.css'
import { AppLoading } from './spinner_with_message.tsx'

interface Props<T> {
  readonly answer: AsyncValue<T>
  /** Shown when a query has an empty result. */
  readonly nothing: ReactNode
  readonly isNothing?: (value: T) => boolean
  readonly onRetry: () => void
  readonly children: (value: T) => ReactNode
}

/**
 * Shows the result of a query to the core, a loading indicator, or an error with a button to try again. A result that has
 * arrived stays visible while the next one loads or fails.
 */
export function QueryView<T>({ answer, nothing, isNothing = isEmptyList, onRetry, children }: Props<T>) {
  if (answer.value !== undefined) return isNothing(answer.value) ? nothing : children(answer.value)
  if (answer.status !== 'error') return <DelayedLoading />
  return (
    <div className={styles.message} role="alert">
      <p>{S.loadFailedWithError(localizedErrorText(answer.error))}</p>
      <AppButton look="secondary" text={S.retryAction} onTap={onRetry} />
    </div>
  )
}

/** A loading indicator that appears only after a delay. */
export function DelayedLoading() {
  return (
    <div className={`${styles.message} ${styles.delayed}`} aria-busy>
      <AppLoading msg="" />
    </div>
  )
}

const isEmptyList = (value: unknown) => Array.isArray(value) && value.length === 0
