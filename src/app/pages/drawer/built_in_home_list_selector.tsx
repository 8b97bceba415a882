import { useLayer } from '#app/layers/layer_context.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { radioAttributes } from '#app/widgets/buttons/radio_attributes.ts'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { HomeDiaryType, HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import styles from './drawer_page.module.css'

const modes: readonly HomeEntryList[] = [
  HomeEntryList.calendar,
  HomeEntryList.calendarFive,
  HomeEntryList.thisDayThatYear,
  HomeEntryList.capsules,
  HomeEntryList.commented,
  HomeEntryList.starred,
  HomeEntryList.all,
  HomeEntryList.untagged,
]

/** Buttons for all lists of entries that the home page can show, except the lists of tags. */
export function BuiltInHomeListSelector() {
  const current = useWatch(homePageStateProvider, (config) => config.homeDiaryType)
  const home = useNotifier(homePageStateProvider)
  const { titleId } = useLayer()
  return (
    <AppSection>
      <div role="radiogroup" aria-labelledby={titleId} className={styles.modes}>
        {modes.map(HomeDiaryType.valueOf).map((mode) => (
          <button
            key={mode.type}
            type="button"
            className={styles.mode}
            {...radioAttributes(isDeepEqual(mode, current))}
            onClick={() => home.update(mode)}
          >
            {HomeDiaryType.title(mode)}
          </button>
        ))}
      </div>
    </AppSection>
  )
}
