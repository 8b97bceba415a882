import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { AppVersionInfo } from '#common/records/account/app_version_info.ts'

/** The newest release that the maker has announced since this start. */
export class AppVersion extends Notifier<AppVersionInfo> {
  build(): AppVersionInfo {
    return AppVersionInfo.of({})
  }
}

export const appVersionProvider = notifierProvider('appVersionProvider', () => new AppVersion())
