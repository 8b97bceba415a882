/*
 * Shows whether the entry has a rating and lets the user change it in a panel attached to the
 * button.
 */
import { StarIcon } from '@phosphor-icons/react/Star'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { EditStar, starSelector } from '#app/pages/write/panels/edit_star.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { S } from '#common/texts/s.ts'
import type { EditButton } from './edit_button.ts'

export const starButton: EditButton = {
  id: 'star',
  label: () => S.rating,
  // A missing entry or rating counts as 0, which isn't set; a rating of 3 is.
  useLook: () => ({
    icon: StarIcon,
    isSet: useWatch(diaryEditInfoProvider, (diary) => (diary?.star ?? 0) > 0),
  }),
  async onTap({ ref }, button) {
    const panel = <EditStar star={ref.read(diaryEditInfoProvider)?.star ?? 0} />
    const star = await NavigationHelper.showAttached<number>(button, panel, { tag: starSelector })
    // 0 is a valid rating, so only null means that nothing was chosen.
    if (star !== null) ref.notifier(diaryEditInfoProvider).changeStar(star)
  },
  onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).changeStar(0),
}
