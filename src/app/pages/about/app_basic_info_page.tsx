/*
 * Gathers facts about the account, device, app and sync setting, and lays them out as sections
 * inside one div. The share button hands that div to DiaryHelper, so what is rendered there is
 * also what gets shared. Email and sync type are watched and update the page when they change,
 * while the device facts are read on each render.
 */
import { ShareNetworkIcon } from '@phosphor-icons/react/ShareNetwork'
import { useRef } from 'react'
import { AppHelper } from '#app/bridge/app_helper.ts'
import { DiaryHelper } from '#app/device/diary_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { SyncType } from '#common/records/sync/sync_type.ts'
import { S } from '#common/texts/s.ts'
import { maskedEmail } from './masked_email.ts'
import { StartTimes } from './start_times.tsx'

/** What helpers ask for first, to be sent as one picture. They read Chinese. */
export function AppBasicInfoPage() {
  // Wraps the sections but not the app bar or the bottom space, so these stay out of the picture.
  // The ref is null until the div is mounted, which is why the tap handler checks it.
  const page = useRef<HTMLDivElement>(null)
  const email = useWatch(diaryUserStateProvider, (user) => user.email)
  // A missing sync type is falsy and shows as 尚未配置, without a call of SyncType.title.
  const sync = useWatch(syncConfigProvider, SyncPreference.currentSyncType)
  const { system, versionName, verCode } = AppHelper.facts
  // The core knows the device by the name that its owner gave it, often their own.
  const [, device = ''] = /\((.*?)\)/.exec(navigator.userAgent) ?? []
  // Turns CSS pixels into device pixels. A width of 412 at a ratio of 2.625 gives 1081.5, which is
  // cut to 1081.
  const pixels = (points: number) => Math.trunc(points * devicePixelRatio)
  return (
    <PageScaffold
      appBar={
        <VomoAppBar
          title="应用基本信息"
          actions={
            <IconButton
              label={S.share}
              onTap={() => page.current && void DiaryHelper.shareImage(page.current)}
            >
              <ShareNetworkIcon size={22} />
            </IconButton>
          }
        />
      }
    >
      <div ref={page}>
        <Facts header="用户信息" facts={{ 当前登录用户: email && maskedEmail(email) }} />
        <Facts
          header="手机信息"
          facts={{
            设备型号: device,
            操作系统及版本: system,
            屏幕分辨率: `${pixels(screen.width)}x${pixels(screen.height)}`,
            实况图: '支持',
          }}
        />
        <Facts header="APP 信息" facts={{ 'App 版本': versionName && `v${versionName}-${verCode}` }} />
        <Facts header="APP 设置" facts={{ 同步方式: sync ? SyncType.title(sync) : '尚未配置' }} />
        <StartTimes />
      </div>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

interface FactsProps {
  readonly header: string
  readonly facts: Readonly<Record<string, string>>
}

/**
 * Draws one row per entry, in the order in which the caller wrote them. Any empty value becomes
 * N/A here, so callers can pass an empty email, version or device on without handling it
 * themselves.
 */
function Facts({ header, facts }: FactsProps) {
  return (
    <AppSection header={header}>
      {Object.entries(facts).map(([name, value]) => (
        <AppListTile key={name} title={name} valueText={value || 'N/A'} trailing={false} />
      ))}
    </AppSection>
  )
}
