/*
 * Builds a page of account, device, app, sync and start time details whose content can be shared
 * as an image. All sections sit in one div, and the share button passes this element to
 * DiaryHelper, so a section added inside the div also becomes part of the image. The email is
 * masked before it is rendered, which keeps the full address out of the image too.
 */
import { ShareNetworkIcon } from '@phosphor-icons/react/ShareNetwork'
import { useRef } from 'react'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { DiaryHelper } from '#app/device/screenshot/save_or_share_element_as_picture.ts'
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
import { SyncType } from '#common/records/sync/sync_service_titles.ts'
import { S } from '#common/texts/s.ts'
import { maskEmail } from './mask_email.ts'
import { StartupTimes } from './startup_times.tsx'

/** Page with diagnostic information that the user can send to support as one image. */
export function AppBasicInfoPage() {
  // Points at the div around the sections. It is null before the first mount, so the share handler
  // does nothing in that case.
  const page = useRef<HTMLDivElement>(null)
  // The selector narrows the user state to the one field that this page needs. A missing email
  // skips maskEmail and ends up as N/A in Facts.
  const email = useWatch(diaryUserStateProvider, (user) => user.email)
  const sync = useWatch(syncConfigProvider, SyncPreference.currentSyncType)
  const { system, versionName, verCode } = AppHelper.facts
  // The device model comes from the user agent. The device name that the core knows is chosen by the owner and often contains
  // their real name.
  const [, device = ''] = /\((.*?)\)/.exec(navigator.userAgent) ?? []
  // The screen size is given in CSS pixels, so it is multiplied by the pixel ratio and cut to a
  // whole number: 390 at a ratio of 3 gives 1170.
  const pixels = (points: number) => Math.trunc(points * devicePixelRatio)
  return (
    <PageScaffold
      appBar={
        <VomoAppBar
          title={S.basicInfo}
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
        <Facts header={S.userFacts} facts={{ [S.signedInUser]: email && maskEmail(email) }} />
        <Facts
          header={S.deviceFacts}
          facts={{
            [S.deviceKind]: device,
            [S.systemVersion]: system,
            [S.screenPixels]: `${pixels(screen.width)}x${pixels(screen.height)}`,
            [S.livingPhotos]: S.supported,
          }}
        />
        <Facts header={S.appFacts} facts={{ [S.appVersion]: versionName && `v${versionName}-${verCode}` }} />
        <Facts
          header={S.appSettingFacts}
          facts={{ [S.syncWay]: sync ? SyncType.title(sync) : S.notConfigured }}
        />
        <StartupTimes />
      </div>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

interface FactsProps {
  readonly header: string
  /**
   * Maps a row's label to its value. The labels are object keys, so two equal texts within one
   * section would merge into a single row.
   */
  readonly facts: Readonly<Record<string, string>>
}

/**
 * The label serves as React key and as title. An empty value is replaced by N/A, for example the
 * device when the user agent has no text in parentheses.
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
