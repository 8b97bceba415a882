import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { S } from '../../../common/texts/s.ts'
import { TimeHelper } from '../../../common/time/time_helper.ts'
import { NavigationHelper } from '../../navigation/navigation_helper.tsx'
import { AppTopBgView } from '../../widgets/app_top_bg_view.tsx'
import { AppUserAvatar } from '../../widgets/app_user_avatar.tsx'
import { IconButton } from '../../widgets/icon_button.tsx'
import { VomoAppBar } from '../../widgets/vomo_app_bar.tsx'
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
