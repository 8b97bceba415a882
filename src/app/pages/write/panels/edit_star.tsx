/*
 * Panel that keeps a draft rating while a finger moves over the stars or the scale changes it, and
 * answers only when a button closes it. Confirm sends the draft, while clear sends 0 whatever the
 * draft is.
 */
import { XIcon } from '@phosphor-icons/react/X'
import { useState } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppCircleSecondaryView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { TouchSurface } from '#app/widgets/fields/touch_surface.tsx'
import { AppReadRating } from '#app/widgets/signs/app_read_rating.tsx'
import { S } from '#common/texts/s.ts'
import styles from './panels.module.css'

export const starSelector = '/starSelector'

const most = 5

/** Lets a finger fill up to five stars, in halves. It answers how many, and 0 for none. */
export function EditStar({ star }: { readonly star: number }) {
  const [rating, setRating] = useState(star)
  const close = (result: number) => NavigationHelper.dismissTopDialog(starSelector, result)
  // A point's share x of the width is rounded up to the next half star: 0.33 gives ceil(3.3) / 2 =
  // 2. The clamp keeps points beyond the edges within 0 and 5.
  return (
    <>
      <div className={styles.actions}>
        <AppCircleSecondaryView icon={XIcon} label={S.clear} onTap={() => close(0)} />
        <AppConfirmView onTap={() => close(rating)} />
      </div>
      <TouchSurface
        className={styles.stars}
        scales={[{ label: S.rating, max: most, step: 0.5, value: rating, onChanged: setRating }]}
        onPoint={(x) => setRating(Math.min(most, Math.max(0, Math.ceil(x * most * 2) / 2)))}
      >
        <AppReadRating rating={rating} size={50} />
      </TouchSurface>
    </>
  )
}
