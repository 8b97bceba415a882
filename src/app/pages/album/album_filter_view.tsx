/*
 * Lets the user adjust what the album shows, writing each choice straight to the filter or config
 * provider. There is no local draft and no confirm step: the rows read the watched state, so they
 * show a change as soon as the provider has it. The tag row is the exception in its flow, as it
 * first waits for a separate tag selection. Which layout switch appears depends on the album's
 * current layout.
 */
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { type AlbumFilterState, albumFilterStateProvider } from '#app/state/album/album_filter.ts'
import { albumConfigProvider, albumTypeProvider } from '#app/state/album/album_layout_and_settings.ts'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { type Choice, SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import type { AlbumTabType } from '#common/records/media/album_entry.ts'
import type { MediaType } from '#common/records/media/media_type.ts'
import { S } from '#common/texts/s.ts'
import styles from './album_filter_view.module.css'

/** Media types by which the user can filter the album. Live photos count as images. */
const mediaTypeChoices = (): readonly Choice<MediaType | null>[] => [
  { value: null, title: S.all },
  { value: 'image', title: S.imageWidget },
  { value: 'video', title: S.video },
  { value: 'audio', title: S.audio },
  { value: 'file', title: S.file },
]

/** Sheet to change the album's filter and layout. Each change applies at once. */
export function AlbumFilterView({ tab }: { readonly tab: AlbumTabType }) {
  const filter = useWatch(albumFilterStateProvider)
  const state = useNotifier(albumFilterStateProvider)
  // Opens the tag selection with the current tags preselected and stores the ids of the answer.
  const selectTags = async () => {
    const tags = await NavigationHelper.selectAlbumTag(tab, filter.selectedTagIds)
    // A missing answer leaves the filter as it was. An empty list is truthy in JavaScript, so it
    // does get through and clears the selected tags.
    if (tags) state.change({ selectedTagIds: tags.map(({ id }) => id) })
  }
  return (
    <div className={styles.sections}>
      <ScreenReaderTitle text={S.filter} />
      <AppSection>
        <LayoutSwitch />
      </AppSection>
      <SingleChoiceSection
        choices={mediaTypeChoices()}
        chosen={filter.mediaType}
        onChosen={(mediaType) => {
          // Unlike the other rows, choosing a media type also calls `pop` afterwards. Tags and
          // layout can be changed several times in a row.
          state.change({ mediaType })
          NavigationHelper.pop()
        }}
      />
      <AppSection>
        <AppListTile title={S.tagFilter} subtitle={tagSummary(filter)} onTap={() => void selectTags()} />
        <AppCheckListTile
          title={S.noTag}
          selected={filter.includeNoTag}
          onChanged={(includeNoTag) => state.change({ includeNoTag })}
        />
        <AppListTile
          title={S.clearTagFilter}
          subtitle={S.clearTagFilterDesc}
          trailing={<span />}
          onTap={() => state.change({ selectedTagIds: [], includeNoTag: false })}
        />
      </AppSection>
    </div>
  )
}

/**
 * Offers the one setting that matters for the current layout: captions in the flow layout,
 * grouping by day or month otherwise. Both settings live in the same config, so switching layouts
 * doesn't lose the other one.
 */
function LayoutSwitch() {
  const layout = useWatch(albumTypeProvider)
  const { showAsDay, showDateAndEvent } = useWatch(albumConfigProvider)
  const config = useNotifier(albumConfigProvider)
  if (layout === 'flow') {
    return (
      <AppSwitchListTile
        title={S.showDiaryAndDate}
        value={showDateAndEvent}
        onChanged={(value) => config.change('showDateAndEvent', value)}
      />
    )
  }
  // The title names the grouping in use, and the subtitle names the one a tap leads to.
  return (
    <AppSwitchListTile
      title={showAsDay ? S.showByDay : S.showByMonth}
      subtitle={showAsDay ? S.tapToSwitchToMonth : S.tapToSwitchToDay}
      value={showAsDay}
      onChanged={(value) => config.change('showAsDay', value)}
    />
  )
}

/**
 * Builds the subtitle of the tag row. With two tags and `includeNoTag`, it holds the count for 2
 * and the no-tag text, separated by a full-width comma.
 */
function tagSummary({ selectedTagIds, includeNoTag }: AlbumFilterState): string {
  const parts = [
    ...(selectedTagIds.length > 0 ? [S.selectedItemsCount(selectedTagIds.length)] : []),
    ...(includeNoTag ? [S.includeNoTag] : []),
  ]
  // Without any parts, `join` gives an empty string, which is falsy, so the text for no selection
  // takes over.
  return parts.join('，') || S.notSelected
}
