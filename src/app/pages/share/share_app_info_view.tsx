import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { ShareConfig } from '#common/records/preferences/share_config.ts'
import styles from './share_app_info_view.module.css'

/** Last line of a shared picture: the app's name, the user's name and `more`, as far as the settings allow. */
export function ShareAppInfoView({ more }: { readonly more?: string }) {
  const line = useFooterText(more)
  return <p className={styles.line}>{line}</p>
}

export function useFooterText(more?: string): string {
  const config = useWatch(shareConfigStateProvider)
  const nickname = useWatch(diaryUserStateProvider, (user) => user.nickname)
  return ShareConfig.lastLine(config, nickname, more)
}
