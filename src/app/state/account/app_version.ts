import { AppHelper } from '#app/bridge/app_helper.ts'
import { core } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { AppVersionInfo } from '#common/records/account/app_version_info.ts'

/** The newest release that the maker has announced since this start. */
class AppVersion extends Notifier<AppVersionInfo> {
  build(): AppVersionInfo {
    return AppVersionInfo.of({})
  }

  /** Nobody misses the news where there is no network, or no server that has any. */
  async refresh(): Promise<void> {
    const announced = await core.vomoNetwork.fetchAppVersion().catch(() => null)
    if (announced) this.state = announced
  }
}

export const appVersionProvider = notifierProvider('appVersionProvider', () => new AppVersion())

/** A release that is newer than this diary, if the maker has announced one. */
export const newVersionProvider = provider<AppVersionInfo | null>('newVersionProvider', (ref) => {
  const newest = ref.watch(appVersionProvider)
  const { verCode } = AppHelper.facts
  return verCode > 0 && newest.version > verCode ? newest : null
})
