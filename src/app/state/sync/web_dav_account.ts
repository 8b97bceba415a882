import { notifierProvider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import type { WebDAVInfo } from '#common/records/sync/web_dav_info.ts'

/** The user's account on a WebDAV server. The password itself stays in the core. */
class WebDAVState extends SettingRecordNotifier<'web_dav'> {
  constructor() {
    super('web_dav')
  }

  /** Changes a field of the account. Ignores an emptied field, because an account needs all three values. */
  override change(field: keyof WebDAVInfo, text: string): void {
    if (text !== '') super.change(field, text)
  }
}

export const webDAVStateProvider = notifierProvider('webDAVStateProvider', () => new WebDAVState())
