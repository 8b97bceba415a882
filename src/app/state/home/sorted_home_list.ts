import { provider } from '#app/providers/provider.ts'
import { deletedDiariesProvider, withoutDeleted } from '#app/state/entries/entries_being_deleted.ts'
import { pinDiaryListViewModelProvider } from '#app/state/entries/pin_diary_list_view_model.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import { filterAndSortEntries } from '#common/records/home/filter_and_sort_entries.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { homePageStateProvider } from './chosen_home_list.ts'
import { homeDiaryListProvider } from './home_diary_list.ts'

const orderedDiariesProvider = provider<readonly DiaryOutline[]>('orderedDiariesProvider', (ref) => {
  const config = ref.watch(homePageStateProvider)
  const { mode, query, diaries } = ref.watch(homeDiaryListProvider)
  const { showTimeLineDesc } = ref.watch(diaryConfigStateProvider)
  const pins = ref.watch(pinDiaryListViewModelProvider).value ?? []
  // Shows nothing until the first list is loaded. Pinned and other entries must appear together, so that nothing moves down
  // what the user has begun to read.
  if (query === null) return []

  // Until the list for the newly chosen mode is loaded, the previous list keeps its own order.
  const shown = mode.type === config.homeDiaryType.type && mode.id === config.homeDiaryType.id
  const listed = new Set(diaries.map(({ id }) => id))
  const isTag = HomeDiaryType.isTag(mode)
  const pinned = HomeDiaryType.notShowPinDiaries(mode)
    ? []
    : pins.filter(({ id }) => !isTag || listed.has(id))
  const onTop = new Set(pinned.map(({ id }) => id))
  const others = diaries.filter(({ id }) => !onTop.has(id))
  const order = shown ? config : { ...config, homeDiaryType: mode }
  return [...pinned, ...filterAndSortEntries(others, order, showTimeLineDesc)]
})

/** The entries as the home page shows them: the pinned ones first, then the others in the chosen order. */
export const homeDiaryListViewModelProvider = provider<readonly DiaryOutline[]>(
  'homeDiaryListViewModelProvider',
  (ref) => withoutDeleted(ref.watch(orderedDiariesProvider), ref.watch(deletedDiariesProvider)),
)
