import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { leavingDiariesProvider } from '#app/state/entries/leaving_diaries.ts'
import { S } from '#common/texts/s.ts'
import type { ChoiceAction } from './choice_action.ts'

export const deleteEntries: ChoiceAction = {
  title: () => S.delete,
  async run({ ids, ref }) {
    if (!(await NavigationHelper.showWarn({ title: S.confirmDeleteSelectedDiaries }))) return
    if (await ref.notifier(leavingDiariesProvider).delete(ids)) ToastHelper.showToast(S.deleteSuccess)
  },
}
