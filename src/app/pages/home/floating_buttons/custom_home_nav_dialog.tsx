import { ChartBarIcon } from '@phosphor-icons/react/ChartBar'
import { ImagesIcon } from '@phosphor-icons/react/Images'
import { PillIcon } from '@phosphor-icons/react/Pill'
import { ShuffleIcon } from '@phosphor-icons/react/Shuffle'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { NarrowFullWidthColons } from '#app/widgets/narrow_full_width_colons.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppBottomPopupTitle } from '#app/widgets/sheets/sheet_title.tsx'
import { S } from '#common/texts/s.ts'
import styles from './custom_home_nav_dialog.module.css'

/** Lets the user choose which optional buttons float over the home page. */
export function CustomHomeNavDialog() {
  const config = useWatch(diaryConfigStateProvider)
  const state = useNotifier(diaryConfigStateProvider)
  const buttons = [
    { field: 'addRandomReviewToHome', title: S.randomMemory, icon: ShuffleIcon },
    { field: 'addStatisticsToHome', title: S.statistical, icon: ChartBarIcon },
    { field: 'addAlbumToHome', title: S.photoAlbum, icon: ImagesIcon },
    { field: 'addTimeCapsuleToHome', title: S.timeCapsuleTitle, icon: PillIcon },
  ] as const
  return (
    <>
      <AppBottomPopupTitle title={S.homePageNavButtons} />
      <AppSection>
        {buttons.map(({ field, title, icon: Icon }) => (
          <AppCheckListTile
            key={field}
            title={title}
            leading={<Icon size={22} />}
            selected={config[field]}
            onChanged={(isShown) => state.change(field, isShown)}
          />
        ))}
      </AppSection>
      <p className={styles.hint}>
        <NarrowFullWidthColons text={S.homePageNavButtonsHint} />
      </p>
      <AppSafeBottomSpace />
    </>
  )
}
