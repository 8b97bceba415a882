/*
 * Shows one set of figures without a period to choose and without searches on a tap. The answer
 * and the retry belong to the same provider, so a refresh renews what is shown.
 */
import type { Ref } from 'react'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { totalStatisticalProvider } from '#app/state/statistics/statistics.ts'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { AppUserAvatar } from '#app/widgets/pictures/app_user_avatar.tsx'
import { AppInfo } from '#app/widgets/shared_picture/app_name_line.tsx'
import { BasicInfoView } from './basic_info_view.tsx'
import styles from './statistical.module.css'

/** Statistics for the whole diary, below the user's avatar and name. */
export function StatisticalTotalPage({ ref }: { readonly ref: Ref<HTMLDivElement> }) {
  const answer = useWatch(totalStatisticalProvider)
  const total = useNotifier(totalStatisticalProvider)
  const nickname = useWatch(diaryUserStateProvider, (user) => user.nickname)
  // The ref sits on the outermost element, so a picture made from it includes the avatar, the
  // nickname and the app's line as well as the figures.
  return (
    <div ref={ref} className={`${styles.page} ${styles.total}`}>
      <AppUserAvatar size={80} />
      <p className={styles.name}>{nickname}</p>
      <QueryView answer={answer} nothing={null} onRetry={() => void total.refresh()}>
        {(basic) => <BasicInfoView basic={basic} />}
      </QueryView>
      <AppInfo color="var(--on-background)" />
    </div>
  )
}
