import { core } from '#app/bridge/core.ts'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import type { AppVersionInfo } from '#common/records/account/app_version_info.ts'

/** The newest release that the server has announced since the last start. */
class AppVersion extends Notifier<AppVersionInfo | null> {
  build(): AppVersionInfo | null {
    return null
  }

  /** Asks the server for the newest release. Ignores errors: without a network or a server there is just no news. */
  async refresh(): Promise<void> {
    const announced = await core.vomoNetwork.fetchAppVersion().catch(() => null)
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
