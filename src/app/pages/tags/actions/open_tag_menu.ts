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
  const { tag } = touched
  return offerActions({
    title: S.tagWithName(TagMapper.fullTag(tag)),
    sections: sections.map((actions) =>
      actions
        .filter(({ may }) => may?.(tag) ?? true)
        .map((action) => ({
          ...action,
          title: action.title(tag),
          subtitle: action.subtitle?.(),
          run: () => action.run(touched),
        })),
    ),
    pageName: 'TagsOp',
  })
}
