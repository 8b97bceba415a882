import { loadOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { homeDiaryListViewModelProvider } from '#app/state/home/sorted_home_list.ts'
import { searchFilterDiaryProvider } from '#app/state/search/filtered_search_result.ts'
import { searchDiaryProvider } from '#app/state/search/search_diary.ts'
import { drawerTagListProvider } from '#app/state/tags/ordered_tags.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiariesType } from '#common/records/entry_lists/pages_with_entry_cards.ts'
import type { Tag } from '#common/records/tags/tag.ts'

export const selectionBarTag = 'DiaryOp'

interface DiarySelectorInfo {
  readonly diariesPageType: DiariesType
  readonly isSelecting: boolean
  /** Ids in the order in which the entries were selected. Some entries may have disappeared from the list since. */
  readonly selectedIds: ReadonlySet<string>
  /** The tag whose entries are listed. Undefined if the list isn't that of a tag. */
  readonly tag: Tag | undefined
}

export const isSelectingIn =
  (type: DiariesType) =>
  ({ isSelecting, diariesPageType }: DiarySelectorInfo): boolean =>
    isSelecting && diariesPageType === type

const noSelection: DiarySelectorInfo = {
  diariesPageType: 'home',
  isSelecting: false,
  selectedIds: new Set(),
  tag: undefined,
}

/** The selected entries of a list. The actions for them are in `cards/selection/selection_actions.ts`. */
class DiarySelector extends Notifier<DiarySelectorInfo> {
  build(): DiarySelectorInfo {
    return noSelection
  }

  /** Lets the user select entries in this kind of list until the panel with the actions is closed. */
  startSelect(diariesPageType: DiariesType): void {
    const { id } = this.ref.read(homePageStateProvider).homeDiaryType
    const tags = this.ref.notifier(drawerTagListProvider)
    const tag = diariesPageType === 'home' && id ? tags.findTagById(id) : undefined
    this.state = { ...noSelection, diariesPageType, isSelecting: true, tag }
    void NavigationHelper.showDiaryOp().then(() => {
      this.state = noSelection
    })
  }

  exitSelect(): void {
    NavigationHelper.dismissTopDialog(selectionBarTag)
  }

  toggleSelect({ id }: Pick<Diary, 'id'>): void {
    const selectedIds = new Set(this.state.selectedIds)
    if (!selectedIds.delete(id)) selectedIds.add(id)
    this.state = { ...this.state, selectedIds }
  }

  /** Selects all entries of the list, also those that aren't loaded yet. A user who selects all and deletes them means all. */
  async selectAll(): Promise<void> {
    const before = this.state
    const loadAll = () =>
      before.diariesPageType === 'search'
        ? this.ref.ready(searchDiaryProvider)
        : this.ref.notifier(homeDiaryListProvider).loadRest()
    // If the user has changed the selection while the entries were loading, keeps that selection.
    if (!(await loadOrToast(loadAll)) || this.state !== before) return
    this.state = { ...before, selectedIds: new Set(this.ref.read(selectableIdsProvider)) }
  }

  unSelectAll(): void {
    this.state = { ...this.state, selectedIds: new Set() }
  }
}

export const diarySelectorProvider = notifierProvider('diarySelectorProvider', () => new DiarySelector())

/** All entries of the list in which the user is selecting. */
const selectableIdsProvider = provider<readonly string[]>(
  'selectableIdsProvider',
  (ref) => {
    const { isSelecting, diariesPageType } = ref.watch(diarySelectorProvider)
    if (!isSelecting) return []
    const isSearch = diariesPageType === 'search'
    return ref
      .watch(isSearch ? searchFilterDiaryProvider : homeDiaryListViewModelProvider)
      .map(({ id }) => id)
  },
  { autoDispose: true },
)

/** The selected entries that the list still contains, in its order. */
export const selectedIdsProvider = provider<readonly string[]>(
  'selectedIdsProvider',
  (ref) => {
    const { selectedIds } = ref.watch(diarySelectorProvider)
    return selectedIds.size === 0 ? [] : ref.watch(selectableIdsProvider).filter((id) => selectedIds.has(id))
  },
  { autoDispose: true },
)

/** Whether all entries are selected, including those on pages that aren't loaded yet. */
export const areAllSelectedProvider = provider<boolean>(
  'areAllSelectedProvider',
  (ref) => {
    const isSearch = ref.watch(diarySelectorProvider).diariesPageType === 'search'
    const hasMore = isSearch
      ? ref.watch(searchDiaryProvider).status === 'loading'
      : ref.watch(homeDiaryListProvider).end !== null
    const count = ref.watch(selectableIdsProvider).length
    return !hasMore && count > 0 && ref.watch(selectedIdsProvider).length === count
  },
  { autoDispose: true },
)

/** The tags of the selected entries, without duplicates. Entries that aren't in the cache are ignored. */
export const selectedTagsProvider = provider<readonly Tag[]>(
  'selectedTagsProvider',
  (ref) => {
    const ids = ref.watch(selectedIdsProvider)
    if (ids.length === 0) return []
    const known = ref.watch(diaryCacheProvider)
    const tagIds = new Set(ids.flatMap((id) => known.get(id)?.rels.map(({ tagId }) => tagId) ?? []))
    return ref.watch(drawerTagListProvider).filter(({ id }) => tagIds.has(id))
  },
  { autoDispose: true },
)
