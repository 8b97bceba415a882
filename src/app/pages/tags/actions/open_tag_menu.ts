import { actionsOn } from '#app/widgets/dialogs/action.ts'
import { offerActions } from '#app/widgets/dialogs/action_sheet.tsx'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { archive } from './archive.ts'
import { deleteTag } from './delete_tag.ts'
import { edit } from './edit.ts'
import { moveDiaries } from './move_diaries.ts'
import { pin } from './pin.ts'
import type { TouchedTag } from './tag_action.ts'
import { toFirstLevel } from './to_first_level.ts'
import { toSecondLevel } from './to_second_level.tsx'

const sections = [[pin, toFirstLevel, toSecondLevel, archive], [moveDiaries], [edit], [deleteTag]]

/** Shows what can be done with a tag, and does what the person chooses. */
export function openTagMenu(touched: TouchedTag): Promise<void> {
  return offerActions({
    title: S.tagWithName(TagMapper.fullTag(touched.tag)),
    sections: actionsOn(touched, sections),
    pageName: 'TagsOp',
  })
}
