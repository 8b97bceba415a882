import { CheckIcon } from '@phosphor-icons/react/Check'
import { type ReactNode, use } from 'react'
import { AppListTile, type AppListTileProps } from './app_list_tile.tsx'
import { IsRadioGroupContext } from './app_section.tsx'

interface Props extends Pick<AppListTileProps, 'title' | 'subtitle' | 'leading' | 'titleColor'> {
  readonly selected: boolean
  /** Additional content after the check mark of the row. */
  readonly trailingExtra?: ReactNode
  readonly onChanged: (selected: boolean) => void
}

/** A row with a check mark that the user can select. A tap anywhere on it calls `onChanged`. */
export function AppCheckListTile({ selected, trailingExtra, onChanged, ...row }: Props) {
  const role = use(IsRadioGroupContext) ? 'radio' : 'checkbox'
  return (
    <AppListTile
      {...row}
      choice={{ role, 'aria-checked': selected }}
      onTap={() => onChanged(!selected)}
      trailing={
        <>
          <CheckIcon
            size={22}
            weight="bold"
            color="var(--accent)"
            visibility={selected ? 'visible' : 'hidden'}
          />
          {trailingExtra}
        </>
      }
    />
  )
}
