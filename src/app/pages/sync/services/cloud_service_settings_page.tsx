/*
 * Builds the settings page of one cloud service from two parts: the account section that belongs
 * to the service, taken from a table, and the settings that all these services share.
 */
import type { ReactNode } from 'react'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { CloudService } from '#common/records/sync/sync_service.ts'
import { S } from '#common/texts/s.ts'
import { AliYunAccount, BaiduAccount } from './drive_account.tsx'
import { SyncCommonItemsView } from './sync_common_items_view.tsx'
import { WebDAVView } from './web_dav_view.tsx'

/** Page with settings for syncing through a cloud drive or a WebDAV server. */
export function CloudServiceSettingsPage({ type }: { readonly type: CloudService }) {
  const { title, account } = services[type]
  return (
    <PageScaffold
      appBar={<VomoAppBar title={title()} actions={<PageHelpButton name="syncHelp" label={S.help} />} />}
    >
      {account}
      <SyncCommonItemsView type={type} />
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/**
 * The `Record` type forces an entry for every `CloudService`. Titles are functions, so their texts
 * are read when the page renders and not when the module loads. A null account, as for iCloud,
 * leaves out the section, and the page starts with the common settings.
 */
const services: Record<CloudService, { readonly title: () => string; readonly account: ReactNode }> = {
  aliYunDriver: { title: () => S.aliYunDriveSyncTitle, account: <AliYunAccount /> },
  baiduDriver: { title: () => S.baiduNetdiskSyncTitle, account: <BaiduAccount /> },
  webDav: { title: () => S.webDavSync, account: <WebDAVView /> },
  iCloud: { title: () => S.iCloudSync, account: null },
}
