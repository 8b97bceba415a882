/*
 * Edits the tag filter in the diaryConfig part of the widget config. The config holds tag ids,
 * which are matched with the watched tag list for display and turned back into ids when the user
 * has chosen. The switch changes how the chosen tags are used, not which tags are chosen.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { drawerTagListProvider } from '#app/state/tags/ordered_tags.ts'
import { widgetConfigStateProvider } from '#app/state/widgets/widget_config_state.ts'
import { DiaryCardTag } from '#app/widgets/chips/diary_card_tag.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { TagList } from '#common/records/tags/filter_and_sort_tags.ts'
import { S } from '#common/texts/s.ts'
import styles from './widget_settings.module.css'

/** Setting that filters a widget's entries by tags: the widget shows only entries with these tags, or hides exactly those. */
export function WidgetTagFilter() {
  const { tags: ids, showSelectedTag } = useWatch(widgetConfigStateProvider, ({ diaryConfig }) => diaryConfig)
  const config = useNotifier(widgetConfigStateProvider)
  const tags = TagList.findTagsByIds(useWatch(drawerTagListProvider), ids)
  const choose = async () => {
    // The selection starts with the tags found above rather than with the stored ids.
    const chosen = await NavigationHelper.selectTag(tags.map(({ id }) => id))
    // An empty array is truthy, so a choice of no tags is stored and clears the filter. A result
    // such as null keeps the old one.
    if (chosen) config.edit('diaryConfig', { tags: chosen.map(({ id }) => id) })
  }
  return (
    <AppSection header={S.filterTag}>
      <AppSwitchListTile
        title={showSelectedTag ? S.showTagContentOnly : S.hideTagContentBelow}
        subtitle={S.emptyMeansNoTagFilter}
        value={showSelectedTag}
        onChanged={(isOn) => config.edit('diaryConfig', { showSelectedTag: isOn })}
      />
      <button type="button" className={styles.tags} onClick={() => void choose()}>
        {tags.length === 0 ? S.none : tags.map((tag) => <DiaryCardTag key={tag.id} tag={tag} />)}
      </button>
    </AppSection>
  )
}
