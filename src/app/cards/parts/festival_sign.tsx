import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { VomoFestival } from '#common/time/vomo_festival.ts'
import styles from './festival_sign.module.css'

/** Sign of the festival on an entry's day. A tap on the cake of a birthday shows the birthday greeting again. */
export function FestivalSign({ festival }: { readonly festival: string }) {
  if (!VomoFestival.isBirthday(festival)) return festival
  return (
    <button type="button" className={styles.cake} onClick={() => void NavigationHelper.showBirthdayDialog()}>
      {festival}
    </button>
  )
}
