/*
 * Shows a template's title as a button that opens the editor, next to a button for further
 * actions. Those are in an action sheet, from which the template can be edited, shared as text,
 * submitted or deleted. Just deletion changes the list from here, the other actions hand the
 * template on.
 */
import { DotsThreeVerticalIcon } from '@phosphor-icons/react/DotsThreeVertical'
import { shareText } from '#app/device/share_text.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from '#app/pages/templates/templates.module.css'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import {
  type DiaryTemplateList,
  diaryTemplateListProvider,
} from '#app/state/templates/diary_template_list.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { ReorderableItem } from '#app/widgets/lists/reorderable_list.tsx'
import { showActionSheet } from '#app/widgets/sheets/action_sheet.tsx'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'
import type { DiaryTemplateData } from '#common/tables/template_table.ts'
import { S } from '#common/texts/s.ts'

/** One row in the list of entry templates. A tap opens the template, and a long press moves the row. */
export function DiaryTemplateView({ template }: { readonly template: DiaryTemplateData }) {
  const list = useNotifier(diaryTemplateListProvider)
  return (
    <ReorderableItem id={template.id} className={styles.row}>
      <button
        type="button"
        className={styles.title}
        onClick={() => NavigationHelper.goTemplateEditPage(template)}
      >
        <span className={styles.twoLines}>{template.title}</span>
      </button>
      <IconButton
        label={`${template.title}, ${S.moreActions}`}
        onTap={() => void showActions(template, list)}
      >
        <DotsThreeVerticalIcon size={20} weight="bold" />
      </IconButton>
    </ReorderableItem>
  )
}

/**
 * This is no component and can't call hooks, so the row passes in the notifier that deletion
 * needs.
 */
function showActions(template: DiaryTemplateData, list: DiaryTemplateList): Promise<void> {
  // Renamed to the property names that `toTemplateSchema` is given below.
  const { title: name, template: content } = template
  return showActionSheet({
    title: name,
    pageName: '/DiaryTemplateOpPage',
    sections: [
      [
        { title: S.edit, run: () => NavigationHelper.goTemplateEditPage(template) },
        {
          title: `${S.share}(${S.copy})`,
          // Shares a text made of the name and content alone, so the template's id and times
          // aren't passed to it.
          run: () => shareText(SchemaHelper.toTemplateSchema({ name, content })),
        },
        { title: S.submit, run: () => NavigationHelper.goTemplatePost(template) },
      ],
      [
        {
          title: S.delete,
          isDestructive: true,
          // Deletes after the warning has been confirmed. With any falsy answer, the template
          // stays as it is.
          async run() {
            if (await NavigationHelper.showWarn({ title: S.tip, content: S.deleteHint })) {
              await list.deleteTemplate(template)
            }
          },
        },
      ],
    ],
  })
}
