import { core } from '#app/bridge/core.ts'
import { telling } from '#app/layers/telling.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'
import { homeDiaryListViewModelProvider } from '#app/state/home/home_diary_list_view_model.ts'
import { homePageStateProvider } from '#app/state/home/home_page_state.ts'
import { searchFilterDiaryProvider } from '#app/state/search/search_filter_diary.ts'
import { drawerTagListProvider } from '#app/state/tags/drawer_tag_list.ts'
import type { DiariesType } from '#common/records/entries/diaries_type.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'

export const diaryOp = 'DiaryOp'

export interface DiarySelectorInfo {
  readonly diariesPageType: DiariesType
  readonly isSelecting: boolean
  /** Of all entries that the list had when it began. */
  readonly allIds: readonly string[]
  /** In the order in which they were chosen. */
  readonly selectedIds: ReadonlySet<string>
  /** What the entries brought along when they were chosen. */
  readonly selectedTags: readonly Tag[]
  /** Whose list this is, where it is that of a tag. */
  readonly tag: Tag | undefined
}

export const selectsIn =
  (type: DiariesType) =>
  ({ isSelecting, diariesPageType }: DiarySelectorInfo): boolean =>
    isSelecting && diariesPageType === type

const nothing: DiarySelectorInfo = {
  diariesPageType: 'home',
  isSelecting: false,
  allIds: [],
  selectedIds: new Set(),
  selectedTags: [],
  tag: undefined,
}

/**
 * Several entries of a list, chosen to do one thing with all of them. The lists follow the database by themselves. Each
 * of the actions answers when it is done or given up; the choice stays, so that another one can follow.
 */
class DiarySelector extends Notifier<DiarySelectorInfo> {
  build(): DiarySelectorInfo {
    return nothing
  }

  /** Lets the person choose in this list until the bar below it is closed. */
  startSelect(diariesPageType: DiariesType): void {
    const { id } = this.ref.read(homePageStateProvider).homeDiaryType
    const tag = diariesPageType === 'home' && id ? this.#tags.findTagById(id) : undefined
    const allIds = this.#listed(diariesPageType)
    this.state = { ...nothing, diariesPageType, isSelecting: true, allIds, tag }
    void NavigationHelper.showDiaryOp().then(() => {
      this.state = nothing
    })
  }

  exitSelect(): void {
    NavigationHelper.dismissTopDialog(diaryOp)
  }

  /** An entry that goes takes its tags along, also those that another one has. */
  toggleSelect({ id, rels }: Diary): void {
    const { selectedIds, selectedTags } = this.state
    const tags = this.#tags.findTagsByIds(rels.map(({ tagId }) => tagId))
    const others = selectedTags.filter((tag) => !tags.some((own) => own.id === tag.id))
    const isAdded = !selectedIds.has(id)
    const ids = new Set(selectedIds)
    if (isAdded) ids.add(id)
    else ids.delete(id)
    this.state = { ...this.state, selectedIds: ids, selectedTags: isAdded ? [...others, ...tags] : others }
  }

  selectAll(): void {
    this.state = { ...this.state, selectedIds: new Set(this.state.allIds) }
  }

  unSelectAll(): void {
    this.state = { ...this.state, selectedIds: new Set() }
  }

  async onAttachLocation(): Promise<void> {
    if (!this.#hasSome()) return
    const place = await NavigationHelper.selectLocation()
    if (!place || !(await isSure(S.setSelectedDiaryLocationConfirm(place.text)))) return
    const time = now()
    const extra = place.extra ?? DiaryLocationExtra.typed(place.text, time)
    await this.#write(S.attachSuccess, (ids) =>
      core.diaryPieceDao.updateDiaryPieceLocation(ids, { location: place.text, extra }, time),
    )
  }

  async onAttachMood(): Promise<void> {
    if (!this.#hasSome()) return
    const mood = await NavigationHelper.selectMood()
    if (mood === null) return
    const question = mood === '' ? S.clearSelectedDiaryMoodConfirm : S.setSelectedDiaryMoodConfirm
    if (!(await isSure(question))) return
    await this.#write(S.attachSuccess, (ids) => core.diaryPieceDao.updateDiaryPieceMood(ids, mood, now()))
  }

  async onAttachTag(): Promise<void> {
    if (!this.#hasSome()) return
    const tags = await NavigationHelper.selectTag([])
    if (!tags || tags.length === 0) return
    const tagIds = tags.map(({ id }) => id)
    await this.#write(S.attachSuccess, (ids) => core.diaryTagRelDao.addTagsToDiaries(ids, tagIds))
  }

  /** Takes one of the tags that show below off all chosen entries. */
  async removeRelFromTag(tag: Tag): Promise<void> {
    const content = S.removeTagRelationConfirm(TagMapper.fullTag(tag))
    if (!(await NavigationHelper.showWarn({ title: S.tip, content }))) return
    const remove = (ids: readonly string[]) => core.diaryTagRelDao.removeDiaryFromTag(ids, tag.id)
    if (!(await this.#write(S.operationSuccess, remove))) return
    this.state = { ...this.state, selectedTags: this.state.selectedTags.filter(({ id }) => id !== tag.id) }
  }

  /** Takes them out of the list of the tag that the home page shows. */
  async onRemoveFromTag(): Promise<void> {
    const { tag } = this.state
    if (!tag || !this.#hasSome()) return
    const question = S.removeSelectedDiariesFromTagConfirm(TagMapper.fullTag(tag), this.#chosen().length)
    if (!(await isSure(question))) return
    await this.#write(S.removeSuccess, (ids) => core.diaryTagRelDao.removeDiaryFromTag(ids, tag.id))
  }

  async onDeleteDiary(): Promise<void> {
    if (!this.#hasSome() || !(await isSure(S.confirmDeleteSelectedDiaries))) return
    const ids = [...this.state.selectedIds]
    if (!(await this.#write(S.deleteSuccess, () => core.diaryPieceDao.markDiariesDeleted(ids, true, now()))))
      return
    const pins = this.ref.notifier(pinDiaryViewModelProvider)
    if (ids.some((id) => pins.isPinned(id))) await pins.removeDeletedDiary(ids)
  }

  get #tags() {
    return this.ref.notifier(drawerTagListProvider)
  }

  #listed(type: DiariesType): readonly string[] {
    const diaries =
      type === 'home'
        ? this.ref.read(homeDiaryListViewModelProvider)
        : type === 'search'
          ? this.ref.read(searchFilterDiaryProvider)
          : undefined
    return diaries?.map(({ id }) => id) ?? []
  }

  /** Those that the list still has: some may be deleted by now. */
  #chosen(): readonly string[] {
    const { diariesPageType, selectedIds } = this.state
    return selectedIds.size === 0 ? [] : this.#listed(diariesPageType).filter((id) => selectedIds.has(id))
  }

  #hasSome(): boolean {
    if (this.#chosen().length > 0) return true
    ToastHelper.showToast(S.pleaseSelectDiary)
    return false
  }

  async #write(success: string, write: (ids: readonly string[]) => Promise<unknown>): Promise<boolean> {
    const isWritten = await telling(() => write([...this.state.selectedIds]))
    if (isWritten) ToastHelper.showToast(success)
    return isWritten
  }
}

const isSure = (title: string) => NavigationHelper.showWarn({ title })

export const diarySelectorProvider = notifierProvider('diarySelectorProvider', () => new DiarySelector())
