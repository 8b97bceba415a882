import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import type { DiaryConfig } from '#common/records/preferences/general_preferences.ts'

interface Props {
  readonly field: {
    [Field in keyof DiaryConfig]: DiaryConfig[Field] extends boolean ? Field : never
  }[keyof DiaryConfig]
  readonly title: string
  readonly subtitle?: string
  /** Called instead of changing the preference directly, for preferences that need some other work first. */
  readonly onChanged?: (value: boolean) => void
}

/** Switch for a preference that is either on or off. */
export function PreferenceSwitch({ field, onChanged, ...texts }: Props) {
  const isOn = useWatch(diaryConfigStateProvider, (config) => config[field])
  const config = useNotifier(diaryConfigStateProvider)
  const change = onChanged ?? ((value: boolean) => config.change(field, value))
  return <AppSwitchListTile {...texts} value={isOn} onChanged={change} />
}
