import { core } from '#app/bridge/core.ts'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import type { AppVersionInfo } from '#common/records/account/app_version_info.ts'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { diaryUserStateProvider } from './diary_user_state.ts'
import { warnIfSignedOut } from './warn_if_signed_out.ts'

/** The newest release that the server has announced since the last start. */
class AppVersion extends Notifier<AppVersionInfo | null> {
  build(): AppVersionInfo | null {
    return null
  }

  /**
   * Asks the server for the newest release. Ignores errors: without a network or a server there is just no news. Only an expired
   * session is reported, because this request may be the first one to find it out.
   */
  async refresh(): Promise<void> {
    const wasSignedIn = DiaryUser.hasLogin(this.ref.read(diaryUserStateProvider))
    const announced = await core.vomoNetwork.fetchAppVersion().catch((error) => {
      if (wasSignedIn) warnIfSignedOut(error)
      return null
    })
    if (announced) this.state = announced
  }
}

export const appVersionProvider = notifierProvider('appVersionProvider', () => new AppVersion())

/** A release that is newer than this one, or null. */
export const availableUpdateProvider = provider<AppVersionInfo | null>('availableUpdateProvider', (ref) => {
  const newest = ref.watch(appVersionProvider)
  const { verCode } = AppHelper.facts
  return newest && verCode > 0 && newest.version > verCode ? newest : null
})
