import { notifierProvider } from '#app/providers/provider.ts'
import { RecordNotifier } from '#app/state/record_notifier.ts'
import type { WebDAVInfo } from '#common/records/sync/web_dav_info.ts'

/** The person's account at a WebDAV server. Its password itself stays with the core. */
class WebDAVState extends RecordNotifier<'web_dav'> {
  constructor() {
    super('web_dav')
  }

  /** An emptied field is a change of mind: without any of the three there is no account. */
  override change(field: keyof WebDAVInfo, text: string): void {
    if (text !== '') super.change(field, text)
  }
}

export const webDAVStateProvider = notifierProvider('webDAVStateProvider', () => new WebDAVState())
