import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { deletedDiariesProvider } from '#app/state/entries/entries_being_deleted.ts'
import { S } from '#common/texts/s.ts'
import type { SelectionAction } from './selection_action.ts'

export const deleteEntries: SelectionAction = {
  title: () => S.delete,
  async run({ ids, ref }) {
    if (!(await NavigationHelper.showWarn({ title: S.confirmDeleteSelectedDiaries }))) return
    if (await ref.notifier(deletedDiariesProvider).delete(ids)) ToastHelper.showToast(S.deleteSuccess)
  },
}
