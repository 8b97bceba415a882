import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { appVersionProvider } from '#app/state/account/newest_release.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'

/**
 * Checks for a new release of the app now and whenever the page becomes visible. Sends nothing before the user has agreed to
 * the privacy notice.
 */
export function checkForUpdatesWhenVisible(container: ProviderContainer): () => void {
  const check = () => {
    const { agreePrivacy } = container.read(diaryConfigStateProvider)
    if (agreePrivacy && !document.hidden) void container.notifier(appVersionProvider).refresh()
  }
  check()
  document.addEventListener('visibilitychange', check)
  return () => document.removeEventListener('visibilitychange', check)
}
