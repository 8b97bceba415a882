/*
 * Shows two switches for how tags are displayed. Their values come from the watched
 * `diaryConfigStateProvider`, and a tap goes to the notifier of the same provider, so the page
 * keeps no state of its own.
 */
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { OptionContainer } from '#app/widgets/sheets/space_around_options.tsx'
import { S } from '#common/texts/s.ts'

export function TagSettingsPage() {
  const { showFirstLevelTag, showArchivedInOthers } = useWatch(diaryConfigStateProvider)
  // The switches ignore the value that `onChanged` may pass and toggle the stored setting, so each
  // change must call its toggle exactly once.
  const config = useNotifier(diaryConfigStateProvider)
  return (
    <OptionContainer label={S.tagConfig}>
      <AppSection>
        <AppSwitchListTile
          title={S.showFirstLevelTag}
          subtitle={S.showFirstLevelTagDesc}
          value={showFirstLevelTag}
          onChanged={() => config.toggleShowFirstLevelTag()}
        />
        <AppSwitchListTile
          title={S.showArchivedInSelect}
          value={showArchivedInOthers}
          onChanged={() => config.toggleShowArchivedInOthers()}
        />
      </AppSection>
    </OptionContainer>
  )
}
