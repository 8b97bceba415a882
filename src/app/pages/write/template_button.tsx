import { LayoutIcon } from '@phosphor-icons/react/Layout'
import type { EditButton, EditButtonContext } from '#app/editor/tools/edit_button.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { drawerTagListProvider } from '#app/state/tags/ordered_tags.ts'
import { fetchAllTemplates } from '#app/state/templates/diary_template_list.ts'
import type { DiaryTemplateData } from '#common/tables/template_table.ts'
import { S } from '#common/texts/s.ts'

/** Button in the editor's app bar that inserts a template. A long press inserts the first template. */
export const templateButton: EditButton = {
  id: 'template',
  label: () => S.template,
  icon: LayoutIcon,
  async onTap(context, button) {
    const template = await NavigationHelper.selectTemplate(button)
    if (template) await loadTemplate(context, template)
  },
  async onLongPress(context) {
    const [first] = await fetchAllTemplates()
    if (first) await loadTemplate(context, first)
  },
}

/** Inserts the template's text into the entry. If there is a tag with the same name as the template, adds that tag, too. */
async function loadTemplate(
  { editor, ref }: EditButtonContext,
  { title, template }: DiaryTemplateData,
): Promise<void> {
  await editor.insertBody(template)
  const tag = ref.notifier(drawerTagListProvider).findTagByName(title)
  const ids = ref.read(diaryEditInfoProvider)?.rels.map(({ tagId }) => tagId) ?? []
  if (tag && !ids.includes(tag.id)) ref.notifier(diaryEditInfoProvider).chooseTags([...ids, tag.id])
}
