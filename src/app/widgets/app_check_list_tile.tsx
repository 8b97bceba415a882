import { CheckIcon } from '@phosphor-icons/react/Check'
import { AppListTile } from './app_list_tile.tsx'

interface Props {
  readonly title: string
  readonly subtitle?: string
  readonly selected: boolean
  readonly onChanged: (selected: boolean) => void
}

/** A row to choose: a tap anywhere on it asks its owner to change it. */
export function AppCheckListTile({ title, subtitle, selected, onChanged }: Props) {
  return (
    <AppListTile
      title={title}
      subtitle={subtitle}
      checked={selected}
      onTap={() => onChanged(!selected)}
      trailing={selected ? <CheckIcon size={22} color="var(--accent)" /> : <span style={{ width: 22 }} />}
    />
  )
}
