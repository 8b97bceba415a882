import { DiariesView } from '#app/cards/diaries_view.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { homeDiaryListViewModelProvider } from '#app/state/home/home_diary_list_view_model.ts'
import { isHomeListCurrentProvider } from '#app/state/home/home_title.ts'
import { appHomeBgProvider, HomeBgEx } from '#app/theme/home_bg.ts'
import { HomeDiaryTypeExt } from '#common/records/home/home_diary_type.ts'
import styles from './home_diaries.module.css'
import { HomePlaceholder } from './home_placeholder.tsx'

/** The entries of the home page. Those of the list before stay for the moment in which the next ones come. */
export function HomeDiaries() {
  const diaries = useWatch(homeDiaryListViewModelProvider)
  const { wanted, mode } = useWatch(homeDiaryListProvider)
  const isCurrent = useWatch(isHomeListCurrentProvider)
  const hasPicture = useWatch(appHomeBgProvider, HomeBgEx.hasBg)
  const isLoaded = wanted !== null
  return (
    // Another list begins at its top.
    <div key={JSON.stringify(wanted)} className={styles.list} data-late={!isCurrent}>
      <DiariesView
        diaries={diaries}
        diariesType="home"
        showDate={!HomeDiaryTypeExt.isCalendar(mode)}
        footer={<div className={styles.footer} />}
        placeholder={isLoaded && !hasPicture && <HomePlaceholder />}
      />
    </div>
  )
}
