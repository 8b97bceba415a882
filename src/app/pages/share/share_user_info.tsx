import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { AppUserAvatar } from '#app/widgets/pictures/app_user_avatar.tsx'
import { ShareConfig } from '#common/records/preferences/share_config.ts'
import styles from './share_user_info.module.css'

/**
 * Header of a shared picture with the user's avatar, name and motto, as far as the settings allow. In the enlarged picture of a
 * year it is larger.
 */
export function ShareUserInfo({ isPoster = false }: { readonly isPoster?: boolean }) {
  const { nickname, sign } = useWatch(diaryUserStateProvider)
  const config = useWatch(shareConfigStateProvider)
  if (!ShareConfig.hasHeader(config)) return null
  return (
    <button
      type="button"
      className={styles.user}
      data-poster={isPoster}
      data-alone={!config.showAvatar}
      onClick={() => void NavigationHelper.goUser()}
    >
      {config.showAvatar && <AppUserAvatar size={isPoster ? 100 : 44} />}
      <div className={styles.words}>
        {ShareConfig.showsNameAbove(config) && <p className={styles.name}>{nickname}</p>}
        {config.showSlogan && <p className={styles.sign}>{sign}</p>}
      </div>
    </button>
  )
}
