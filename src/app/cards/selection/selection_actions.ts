import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { deletedDiariesProvider } from '#app/state/entries/entries_being_deleted.ts'
import type { MenuAction } from '#app/widgets/dialogs/menu_action.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'

interface SelectedEntries {
  /** Ids of the selected entries in the order of the list. There is at least one. */
  readonly ids: readonly string[]
  /** The tag whose entries are listed. Undefined if the list isn't that of a tag. */
  readonly tag: Tag | undefined
  readonly ref: ProviderContainer
}

/**
 * An action for all selected entries. It resolves when it is done or cancelled. The entries stay selected for another action.
 */
type SelectionAction = MenuAction<SelectedEntries>

export const addTags: SelectionAction = {
  title: () => S.tags,
  async run({ ids }) {
    const tags = await NavigationHelper.selectTag([])
    if (!tags || tags.length === 0) return
    const tagIds = tags.map(({ id }) => id)
    if (await saveOrToast(() => core.diaryTagRelDao.addTagsToDiaries(ids, tagIds)))
      ToastHelper.showToast(S.attachSuccess)
  },
}

/** Removes entries from the list of a tag. Entries that are in the list because of a child tag lose the child tag. */
export const removeFromCurrentTag: SelectionAction = {
  title: () => S.remove,
  isAvailable: ({ tag }) => tag !== undefined,
  async run({ ids, tag }) {
    if (!tag) return
    const title = S.removeSelectedDiariesFromTagConfirm(TagMapper.fullTag(tag), ids.length)
    if (!(await NavigationHelper.showWarn({ title }))) return
    const { removeDiaryFromTag } = core.diaryTagRelDao
    const remove = () => Promise.all([tag, ...tag.children].map(({ id }) => removeDiaryFromTag(ids, id)))
    if (await saveOrToast(remove)) ToastHelper.showToast(S.removeSuccess)
  },
}

export async function removeTagFromEntries({ ids }: SelectedEntries, tag: Tag): Promise<void> {
  const content = S.removeTagRelationConfirm(TagMapper.fullTag(tag))
  if (!(await NavigationHelper.showWarn({ title: S.tip, content }))) return
  if (await saveOrToast(() => core.diaryTagRelDao.removeDiaryFromTag(ids, tag.id)))
    ToastHelper.showToast(S.operationSuccess)
}

export const setMood: SelectionAction = {
  title: () => S.mood,
  async run({ ids }) {
    const mood = await NavigationHelper.selectMood()
    if (mood === null) return
    const title = mood === '' ? S.clearSelectedDiaryMoodConfirm : S.setSelectedDiaryMoodConfirm
    if (!(await NavigationHelper.showWarn({ title }))) return
    if (await saveOrToast(() => core.diaryPieceDao.updateDiaryPieceMood(ids, mood, now())))
      ToastHelper.showToast(S.attachSuccess)
  },
}

export const setPlace: SelectionAction = {
  title: () => S.location,
  async run({ ids }) {
    const place = await NavigationHelper.selectLocation()
    if (!place) return
    if (!(await NavigationHelper.showWarn({ title: S.setSelectedDiaryLocationConfirm(place.text) }))) return
    const time = now()
    const extra = place.extra ?? DiaryLocationExtra.typed(place.text, time)
    const where = { location: place.text, extra }
    if (await saveOrToast(() => core.diaryPieceDao.updateDiaryPieceLocation(ids, where, time)))
      ToastHelper.showToast(S.attachSuccess)
  },
}

/**
 * Largest number of entries in a shared picture. A picture of thousands would block the page for minutes, and no program could
 * open it.
 */
export const maxEntriesInPicture = 200

export const shareEntries: SelectionAction = {
  title: () => S.share,
  async run({ ids }) {
    if (ids.length > maxEntriesInPicture) ToastHelper.showToast(S.shareTooMany(maxEntriesInPicture))
    else await NavigationHelper.goShare(ids)
  },
}

export const deleteEntries: SelectionAction = {
  title: () => S.delete,
  async run({ ids, ref }) {
    if (!(await NavigationHelper.showWarn({ title: S.confirmDeleteSelectedDiaries }))) return
    if (await ref.notifier(deletedDiariesProvider).delete(ids)) ToastHelper.showToast(S.deleteSuccess)
  },
}
