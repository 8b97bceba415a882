/*
 * Shows one of two built-in sets of mood icons as a grid, chosen by `showMaple`.
 */
import { MoodGrid } from '#app/pages/moods/mood_grid.tsx'
import styles from '#app/pages/moods/moods.module.css'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/mood_image_paths.ts'

/** Shows one of the two built-in sets of mood icons. */
export function CalvorinMoodManagerPage({ showMaple }: { readonly showMaple: boolean }) {
  // Without `onChoose`, MoodGrid renders plain cells instead of buttons, so this page is for
  // looking only.
  return (
    <div className={styles.set}>
      <MoodGrid moods={Object.values(showMaple ? VomoMapleEmoji : VomoEmoji)} />
      <AppSafeBottomSpace />
    </div>
  )
}
