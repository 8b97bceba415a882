import type { IconProps } from '@phosphor-icons/react'
import type { ComponentType, ReactElement } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import styles from './toolbar_svg_item.module.css'

/** One of the usual icons, or a drawing that is used like them. */
export type ToolbarIcon = ComponentType<Pick<IconProps, 'size' | 'weight'>>

interface Props {
  readonly icon: ToolbarIcon
  /** In the icon's place, such as the mood itself. */
  readonly sign?: ReactElement | undefined
  readonly label: string
  /** The entry has one: a mood, a place. */
  readonly selected: boolean
  readonly disabled?: boolean
  readonly onTap?: () => void
  readonly onLongPress?: (() => void) | undefined
  readonly onDoubleTap?: (() => void) | undefined
}

/** One icon of the editor's toolbar, as large as the person likes it. */
export function ToolbarSvgItem({ icon: Icon, sign, label, selected, disabled, ...actions }: Props) {
  const size = useWatch(diaryConfigStateProvider, ({ toolbarIconSize }) => toolbarIconSize)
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
