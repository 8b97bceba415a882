import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import type { SelectionAction } from './selection_action.ts'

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
