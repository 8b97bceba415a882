/*
 * Collects the tag actions into one menu and shows it as an action sheet. `availableActions`
 * combines them with the touched tag, so each action works on the tag and container that the
 * caller passed.
 */
import { availableActions } from '#app/widgets/dialogs/menu_action.ts'
import { showActionSheet } from '#app/widgets/sheets/action_sheet.tsx'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { archiveTag } from './archive_tag.ts'
import { deleteTag } from './delete_tag.ts'
import { editTag } from './edit_tag.ts'
import { makeTopLevelTag } from './make_top_level_tag.ts'
import { moveEntriesToTag } from './move_entries_to_tag.ts'
import { moveTagUnderParent } from './move_tag_under_parent.tsx'
import { pinTag } from './pin_tag.ts'
import type { TagActionTarget } from './tag_action.ts'

/**
 * The inner arrays are the sheet's groups, in order. `makeTopLevelTag` needs a parent and
 * `moveTagUnderParent` needs none, so at most one of them is available for a tag.
 */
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
