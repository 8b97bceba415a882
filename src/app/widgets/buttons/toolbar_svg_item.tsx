import type { IconProps } from '@phosphor-icons/react'
import type { ComponentType, ReactElement } from 'react'
import { useTaps } from '#app/widgets/use_taps.ts'
import styles from './toolbar_svg_item.module.css'

/** A usual icon, or a drawing that is used like them. */
export type ToolbarIcon = ComponentType<Pick<IconProps, 'size' | 'weight'>>

interface Props {
  readonly icon: ToolbarIcon
  /** In the icon's place, such as the mood itself. */
  readonly sign?: ReactElement | undefined
  readonly label: string
  /** Of the icon. */
  readonly size?: number | undefined
  /** The entry has one: a mood, a place. */
  readonly selected: boolean
  readonly disabled?: boolean
  readonly onTap?: () => void
  readonly onLongPress?: (() => void) | undefined
  readonly onDoubleTap?: (() => void) | undefined
}

/** One icon of the editor's tools. */
export function ToolbarSvgItem(props: Props) {
  const { icon: Icon, sign, label, size = 22, selected, disabled, ...actions } = props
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
      {sign ?? <Icon size={size} weight={selected ? 'fill' : 'regular'} />}
    </button>
  )
}
