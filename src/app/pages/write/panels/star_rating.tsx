/*
 * Panel that holds a draft rating, changed through the rating field, and closes with a number.
 * Confirm answers with the draft and clear with 0, so the entry itself isn't touched here; the
 * opener applies the answer.
 */
import { EraserIcon } from '@phosphor-icons/react/Eraser'
import { useState } from 'react'
import { useUnconfirmedValue } from '#app/layers/layer_context.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppCircleSecondaryView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { RatingField } from '#app/widgets/fields/star_rating/rating_field.tsx'
import { S } from '#common/texts/s.ts'
import styles from './panels.module.css'

export const starSelectorPageName = '/starSelector'

/** Asks how many stars the entry gets. Returns 0 for none. */
export function EditStar({ star }: { readonly star: number }) {
  const [stars, setStars] = useState(star)
  // Passes on the draft only while it differs from the rating at opening. Going from 3 to 4
  // reports 4, and going back to 3 reports null again.
  useUnconfirmedValue(stars === star ? null : stars)
  const close = (result: number) => NavigationHelper.dismissTopDialog(starSelectorPageName, result)
  return (
    <>
      <ScreenReaderTitle text={S.rating} />
      <div className={styles.actions}>
        <AppCircleSecondaryView icon={EraserIcon} label={S.clear} onTap={() => close(0)} />
        <AppConfirmView onTap={() => close(stars)} />
      </div>
      <div className={styles.stars}>
        <RatingField stars={stars} size={50} onChanged={setStars} />
      </div>
    </>
  )
}
