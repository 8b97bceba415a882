import { PlusIcon } from '@phosphor-icons/react/Plus'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import { S } from '#common/texts/s.ts'
import styles from './home_floating.module.css'

/** The one thing that glows: the place where one writes next. A long press begins a time capsule. */
export function HomeFloatingBar() {
  const taps = useTaps({
    onTap: () => void NavigationHelper.editDiary(),
    onLongPress: () => void NavigationHelper.editDiary({ isCapsule: true }),
  })
  return (
    <div className={styles.bar}>
      <button type="button" className={styles.seal} aria-label={S.addDiaryQuickAction} {...taps}>
        <PlusIcon size={24} />
      </button>
    </div>
  )
}
