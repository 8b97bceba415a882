import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { VomoFestival } from '#common/time/vomo_festival.ts'
import styles from './festival_sign.module.css'

/** What a festival has left on an entry. The cake of a birthday can be had once more. */
export function FestivalSign({ festival }: { readonly festival: string }) {
  if (!VomoFestival.isBirthday(festival)) return festival
  return (
    <button type="button" className={styles.cake} onClick={() => void NavigationHelper.showBirthdayDialog()}>
      {festival}
    </button>
  )
}
