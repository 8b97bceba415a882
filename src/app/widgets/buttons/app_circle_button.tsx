import type { Icon } from '@phosphor-icons/react'
import { CheckIcon } from '@phosphor-icons/react/Check'
import { XIcon } from '@phosphor-icons/react/X'
import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import { haptics } from '#app/layers/haptics.ts'
import { S } from '#common/texts/s.ts'
import styles from './app_circle_button.module.css'

interface Props {
  readonly icon: Icon
  /** Name of the icon button for screen readers. */
  readonly label: string
  readonly onTap: () => void
}

function CircleButton({
  icon: Icon,
  label,
  onTap,
  look,
}: Props & { readonly look: 'primary' | 'secondary' }) {
  const tap = () => {
    haptics.selectionClick()
    onTap()
  }
  return (
    <button
      type="button"
      aria-label={label}
      className={`${styles.circle} ${styles[look]}`}
      onClick={tap}
      {...ignoresDoubleTap}
    >
      <Icon size={18} weight="bold" />
    </button>
  )
}

export function AppCirclePrimaryButton(props: Props) {
  return <CircleButton {...props} look="primary" />
}

export function AppCircleSecondaryView(props: Props) {
  return <CircleButton {...props} look="secondary" />
}

/** Round button with a check mark: closes a sheet or text field and applies what the user has entered. */
export function AppConfirmView({ onTap }: Pick<Props, 'onTap'>) {
  return <AppCirclePrimaryButton icon={CheckIcon} label={S.done} onTap={onTap} />
}

/** Round button with a cross: closes a sheet or text field without applying what the user has entered. */
export function AppClearView({ onTap }: Pick<Props, 'onTap'>) {
  return <AppCircleSecondaryView icon={XIcon} label={S.close} onTap={onTap} />
}
