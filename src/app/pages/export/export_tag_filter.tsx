/*
 * Opens the tag picker with the current filter preselected by id, and writes the choice to the
 * export state that the export pages share. The list below the row is drawn from that same state,
 * so it follows the choice without local state.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { exportStateProvider } from '#app/state/export/export_state.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import styles from './export.module.css'

/** Lets the user choose the tags whose entries are exported. Without any tag, all entries are exported. */
export function ExportTagFilter() {
  const tags = useWatch(exportStateProvider, ({ filterTags }) => filterTags)
  const exportState = useNotifier(exportStateProvider)
  const choose = async () => {
    const chosen = await NavigationHelper.selectTag(tags.map(({ id }) => id))
    // An empty array is truthy, so clearing the whole selection still reaches the state. A null
    // result leaves the filter as it was.
    if (chosen) exportState.setFilterTag(chosen)
  }
  return (
    <>
      <AppListTile title={S.filterTag} onTap={() => void choose()} />
      {tags.length > 0 && (
        <ul className={styles.tags}>
          {tags.map((tag) => (
            <li key={tag.id} className={styles.tag}>
              <span>{TagMapper.fullTag(tag)}</span>
            </li>
          ))}
        </ul>
      )}
    </>
  )
}
