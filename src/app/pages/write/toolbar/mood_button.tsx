/*
 * Shows the entry's mood as the button's icon and lets the user select another. The icon follows
 * `diaryEditInfoProvider`, which both gestures write to.
 */
import { SmileyIcon } from '@phosphor-icons/react/Smiley'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import { S } from '#common/texts/s.ts'

export const moodButton: EditButton = {
  id: 'mood',
  label: () => S.mood,
  icon: SmileyIcon,
  useButtonState() {
    const mood = useWatch(diaryEditInfoProvider, (diary) => diary?.mood ?? '')
    return { customIcon: mood ? <MoodIcon mood={mood} size={28} /> : undefined }
  },
  async onTap({ ref }) {
    const mood = await NavigationHelper.selectMood()
    // Compared with null rather than tested for truth, so an empty string from the selector would
    // be written as well.
    if (mood !== null) ref.notifier(diaryEditInfoProvider).changeMood(mood)
  },
  onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).changeMood(''),
}
