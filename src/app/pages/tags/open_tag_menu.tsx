import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { TagsParentSelectorDialog } from '#app/pages/tags/selection/tags_parent_selector_dialog.tsx'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { availableActions, type MenuAction } from '#app/widgets/dialogs/menu_action.ts'
import { showActionSheet } from '#app/widgets/sheets/action_sheet.tsx'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'

/** A tag as listed in the tags drawer. Its `children` are only the sub-tags that the drawer lists below it. */
interface TagActionTarget {
  readonly tag: Tag
  /**
   * The app's global state container. The drawer's own one isn't used, because an action may still run after the drawer has
   * closed.
   */
  readonly ref: ProviderContainer
}

type TagAction = MenuAction<TagActionTarget>

const pinTag: TagAction = {
  title: ({ tag }) => (TagMapper.isPinned(tag) ? S.tagUnpin : S.tagPin),
  run({ tag, ref }) {
    const tags = ref.notifier(tagListProvider)
    if (TagMapper.isPinned(tag)) tags.updateTag({ ...tag, pinPosition: 0, updateTime: now() })
    else tags.pinTag(tag)
  },
}

const makeTopLevelTag: TagAction = {
  title: () => S.turnToFirstLevelTag,
  isAvailable: ({ tag }) => TagMapper.hasParent(tag),
  run: ({ tag, ref }) =>
    ref.notifier(tagListProvider).updateTag({ ...tag, level: 1, parentId: null, updateTime: now() }),
}

const moveTagUnderParent: TagAction = {
  title: () => S.turnToSecondaryLevelTag,
  isAvailable: ({ tag }) => !TagMapper.hasParent(tag) && !TagMapper.hasChildren(tag),
  async run({ tag, ref }) {
    const tags = ref.notifier(tagListProvider)
    // Looks for sub-tags among all tags, since they may be listed in another section of the tags drawer.
    if (tags.hasSecondaryTags(tag)) return ToastHelper.showToast(S.cantDowngradeWithSecondaryTagHint)
    const parent = await NavigationHelper.showBottomDialog<Tag>(<TagsParentSelectorDialog tag={tag} />, {
      pageName: '/TagsParentSelectorDialog',
      halfScreen: true,
    })
    if (parent) tags.updateTag({ ...tag, level: 2, parentId: parent.id, updateTime: now() })
  },
}

const archiveTag: TagAction = {
  title: ({ tag }) => (tag.archived ? S.cancelArchive : S.archive),
  run: ({ tag, ref }) =>
    ref.notifier(tagListProvider).updateTag({ ...tag, archived: !tag.archived, updateTime: now() }),
}

/** Gives all entries of a tag another tag instead. The old tag still exists, without entries. */
const moveEntriesToTag: TagAction = {
  title: () => S.moveTagDiaries,
  subtitle: () => S.moveTagDiariesDesc,
  hasNextStep: true,
  async run({ tag }) {
    const target = await NavigationHelper.selectOneTag()
    if (!target || target.id === tag.id) return
    const isSure = await NavigationHelper.showWarn({
      title: S.tip,
      content: S.moveTagDiaryConfirm(TagMapper.fullTag(tag), TagMapper.fullTag(target)),
    })
    if (!isSure) return
    await saveOrToast(() => core.diaryTagRelDao.moveRel(tag.id, target.id))
  },
}

const editTag: TagAction = {
  title: () => S.edit,
  hasNextStep: true,
  run: ({ tag }) => NavigationHelper.goEditOrCreateTagPage(tag),
}

/** Deletes a tag and removes it from its entries. The entries themselves stay. */
const deleteTag: TagAction = {
  title: () => S.delete,
  isDestructive: true,
  async run({ tag, ref }) {
    const tags = ref.notifier(tagListProvider)
    if (tags.hasSecondaryTags(tag)) return ToastHelper.showToast(S.cantDeleteWithSecondaryTagHint)
    const isSure = await NavigationHelper.showWarn({ title: S.tip, content: S.deleteTagConfirm(tag.tag) })
    if (isSure) tags.updateTag({ ...tag, deleted: true, updateTime: now() })
  },
}

const sections = [
  [pinTag, makeTopLevelTag, moveTagUnderParent, archiveTag],
  [moveEntriesToTag],
  [editTag],
  [deleteTag],
]

/** Shows the actions for a tag, and runs the chosen one. */
export function openTagMenu(touched: TagActionTarget): Promise<void> {
  return showActionSheet({
    title: S.tagWithName(TagMapper.fullTag(touched.tag)),
    sections: availableActions(touched, sections),
    pageName: 'TagsOp',
  })
}
