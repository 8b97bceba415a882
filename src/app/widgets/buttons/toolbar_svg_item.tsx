import type { IconProps } from '@phosphor-icons/react'
import type { ComponentType, ReactElement } from 'react'
import { useTaps } from '#app/widgets/use_taps.ts'
import styles from './toolbar_svg_item.module.css'

/** Type of a toolbar icon: one from the icon library, or a component with the same props. */
export type ToolbarIcon = ComponentType<Pick<IconProps, 'size' | 'weight'>>

interface Props {
  readonly icon: ToolbarIcon
  /** Shown in the toolbar in place of the icon, for example the mood that the user has chosen. */
  readonly customIcon?: ReactElement | undefined
  readonly label: string
  /** Size of the toolbar icon in px. */
  readonly size?: number | undefined
  /** Whether the entry already has what this toolbar button adds, for example a mood or a place. */
  readonly selected: boolean
  readonly disabled?: boolean
  readonly onTap?: () => void
  readonly onLongPress?: (() => void) | undefined
  readonly onDoubleTap?: (() => void) | undefined
}

/** An icon button of the editor's toolbar. */
export function ToolbarSvgItem(props: Props) {
  const { icon: Icon, customIcon, label, size = 22, selected, disabled, ...actions } = props
  return (
    <button
      type="button"
      aria-label={label}
      aria-pressed={selected}
      disabled={disabled}
      className={`${styles.item} ${selected ? styles.selected : ''}`}
      style={{ height: size * 1.77 }}
      {...useTaps(actions)}
    >
      {customIcon ?? <Icon size={size} weight={selected ? 'fill' : 'regular'} />}
    </button>
  )
}
