import { notifierProvider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import type { ShareConfig } from '#common/records/preferences/share_config.ts'

/**
 * Settings for all shared pictures. A change applies to every one of them immediately. Single fields are changed by `change`.
 */
class ShareConfigState extends SettingRecordNotifier<'share_preference'> {
  constructor() {
    super('share_preference')
  }

  updateConfig(config: ShareConfig): void {
    void this.replace(config)
  }
}

export const shareConfigStateProvider = notifierProvider(
  'shareConfigStateProvider',
  () => new ShareConfigState(),
  { autoDispose: true },
)
