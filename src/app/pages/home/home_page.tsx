import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppTopBgView } from '#app/widgets/page/app_top_bg_view.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppUserAvatar } from '#app/widgets/signs/app_user_avatar.tsx'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './home_page.module.css'
import { OpenDiary } from './open_diary.tsx'

export function HomePage() {
  const today = TimeHelper.getUtcDate()
  return (
    <div className={styles.page}>
      <AppTopBgView />
      <VomoAppBar
        leading={
          <div className={styles.avatar}>
            <AppUserAvatar size={32} />
          </div>
        }
        title={`${TimeHelper.formatMD(today)} ${TimeHelper.formatWeekday(today)}`}
        actions={
          <IconButton label={S.settings} onTap={NavigationHelper.goSettings}>
            <GearSixIcon size={22} />
          </IconButton>
        }
      />
      <div className={styles.empty}>
        <OpenDiary />
        <p className={styles.sentence}>{S.defaultSign}</p>
      </div>
    </div>
  )
}
