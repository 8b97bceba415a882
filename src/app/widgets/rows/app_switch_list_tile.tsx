import { AppSwitch } from '#app/widgets/buttons/app_switch.tsx'
import { AppListTile } from './app_list_tile.tsx'

interface Props {
  readonly title: string
  readonly subtitle?: string | undefined
  readonly value: boolean
  readonly onChanged?: (value: boolean) => void
}

/** A row with a switch. Only the switch reacts, so that nobody changes a setting while scrolling. */
export function AppSwitchListTile({ title, subtitle, value, onChanged }: Props) {
  return (
    <AppListTile
      title={title}
      subtitle={subtitle}
      trailing={<AppSwitch label={title} value={value} onChanged={onChanged} />}
    />
  )
}
