import { CheckIcon } from '@phosphor-icons/react/Check'
import type { ReactNode } from 'react'
import { AppListTile, type AppListTileProps } from './app_list_tile.tsx'

interface Props extends Pick<AppListTileProps, 'title' | 'subtitle' | 'leading' | 'titleColor'> {
  readonly selected: boolean
  readonly checkColor?: string
  /** Stands behind the check mark. */
  readonly trailingExtra?: ReactNode
  readonly onChanged: (selected: boolean) => void
}

/** A row to choose: a tap anywhere on it asks its owner to change it. */
export function AppCheckListTile({ selected, checkColor, trailingExtra, onChanged, ...row }: Props) {
  return (
    <AppListTile
      {...row}
      checked={selected}
      onTap={() => onChanged(!selected)}
      trailing={
        <>
          <CheckIcon
            size={22}
            weight="bold"
            color={checkColor ?? 'var(--accent)'}
            visibility={selected ? 'visible' : 'hidden'}
          />
          {trailingExtra}
        </>
      }
    />
  )
}
