/*
 * Toolbar button that opens the star panel with the entry's current rating and stores the answer.
 * It is marked as set for ratings above 0, and a long press resets the rating to 0.
 */
import { StarIcon } from '@phosphor-icons/react/Star'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { EditStar, starSelectorPageName } from '#app/pages/write/panels/star_rating.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { S } from '#common/texts/s.ts'

export const entryRatingButton: EditButton = {
  id: 'star',
  label: () => S.rating,
  icon: StarIcon,
  useButtonState: () => ({ isSet: useWatch(diaryEditInfoProvider, (diary) => (diary?.star ?? 0) > 0) }),
  async onTap({ ref }, button) {
    const panel = <EditStar star={ref.read(diaryEditInfoProvider)?.star ?? 0} />
    const star = await NavigationHelper.showAttached<number>(button, panel, { tag: starSelectorPageName })
    // Compared with null, not tested for truth, because 0 is a real answer that clears the rating.
    if (star !== null) ref.notifier(diaryEditInfoProvider).changeStar(star)
  },
  onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).changeStar(0),
}
