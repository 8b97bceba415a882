import { TrashIcon } from '@phosphor-icons/react/Trash'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { customDividersProvider, dividerTemplateListProvider } from '#app/state/dividers/custom_dividers.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppBottomPopupTitle } from '#app/widgets/sheets/sheet_title.tsx'
import type { DividerTemplateModel } from '#common/records/dividers/divider_template_model.ts'
import { S } from '#common/texts/s.ts'

/** Opens a list of the user's own dividers, where they can be deleted. */
export function chooseDividerToDelete(): void {
  void NavigationHelper.showBottomDialog(<OwnDividers />, {
    pageName: '/OwnDividers',
    halfScreen: true,
    showDragHandle: true,
  })
}

function OwnDividers() {
  const templates = useNotifier(dividerTemplateListProvider)
  const own = useWatch(customDividersProvider)
  const askToDelete = async (divider: DividerTemplateModel) => {
    const isConfirmed = await NavigationHelper.showWarn({
      title: S.deleteDividerTemplate,
      content: S.deleteDividerTemplateWithContent(divider.content),
      confirm: S.delete,
    })
    if (!isConfirmed) return
    NavigationHelper.pop()
    await templates.deleteTemplate(divider)
  }
  return (
    <>
      <AppBottomPopupTitle title={S.manageCustomDividers} />
      <AppSection>
        {own.map((divider) => (
          <AppListTile
            key={divider.id}
            title={divider.content}
            trailing={
              <IconButton label={S.delete} onTap={() => askToDelete(divider)}>
                <TrashIcon size={20} />
              </IconButton>
            }
          />
        ))}
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
