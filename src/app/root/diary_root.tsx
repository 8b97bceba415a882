import '#app/theme/fonts.css'
import '#app/theme/tokens.css'
import '#app/theme/base.css'
import { computed } from '@preact/signals-core'
import { useEffect, useState } from 'react'
import { connectionState } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { isLocked } from '#app/bridge/lock.ts'
import { listenForBack } from '#app/layers/back.ts'
import { showFocusForKeyboard } from '#app/layers/focus_ring.ts'
import { useLanguage } from '#app/layers/language.ts'
import { LayerStackView } from '#app/layers/layer_stack_view.tsx'
import { layers } from '#app/layers/layers.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { isLoadingCoverShown } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { trackScreenForErrorReports } from '#app/navigation/track_screen_for_error_reports.ts'
import { HomePage } from '#app/pages/home/home_page.tsx'
import { LockScreen } from '#app/pages/lock/lock_screen.tsx'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { ProviderContainer } from '#app/providers/provider_container.ts'
import { ProviderScope } from '#app/providers/provider_scope.tsx'
import { applyLanguageAndHaptics } from '#app/state/preferences/apply_language_and_haptics.ts'
import { applyTheme } from '#app/theme/apply_theme.ts'
import { LoadingCover } from '#app/widgets/feedback/loading_cover.tsx'
import { CustomError } from '#app/widgets/feedback/render_error/custom_error.tsx'
import { S } from '#common/texts/s.ts'
import { initGlobal } from './after_first_render/init_global.ts'
import { checkForUpdatesWhenVisible } from './check_for_updates_when_visible.ts'
import { ClosedByUserCover } from './closed_by_user_cover.tsx'
import { ConnectionLostNotice, OpenInOtherTabCover } from './connection_notice.tsx'
import { DatabaseErrorCover, useDatabaseError } from './database_error_cover.tsx'
import { dialogComponents } from './dialog_components.tsx'
import styles from './diary_root.module.css'
import { IconButtonTooltip } from './icon_button_tooltip.tsx'
import { keepScreenOnDuringSync } from './keep_screen_on_during_sync.ts'
import { lockWhenHidden } from './lock_when_hidden.ts'
import { openComponentGalleryFromConsole } from './open_component_gallery_from_console.ts'
import { pageComponents } from './page_components.tsx'
import { reportDatabaseRecovery } from './report_database_recovery.ts'
import { setFaviconToLauncherIcon } from './set_favicon_to_launcher_icon.ts'
import { showNearbyRequests } from './show_nearby_requests.tsx'
import { showSyncResults } from './show_sync_results.ts'
import { syncOnVisibilityChange } from './sync_on_visibility_change.ts'
import { ToastRegion } from './toast_region.tsx'
import { WideWindowFrame } from './wide_window_frame.tsx'

/** The whole app. It is rendered once the page has received its settings from the core. */
export function DiaryRoot() {
  const [container] = useState(prepare)
  useEffect(listenForBack, [])
  useEffect(openComponentGalleryFromConsole, [])
  useEffect(showFocusForKeyboard, [])
  useEffect(reportNavigation, [])
  useEffect(() => lockWhenHidden(container), [container])
  useEffect(() => setFaviconToLauncherIcon(container), [container])
  useLanguage()
  const locked = useSignal(isLocked)
  const connection = useSignal(connectionState)
  const isTaken = connection === 'taken'
  // A page that starts locked has neither entries nor most settings, so `OpenDiary` is only mounted once the diary is unlocked.
  const [wasOpen, setWasOpen] = useState(!locked)
  if (!locked && !wasOpen) setWasOpen(true)
  if (connection === 'closed') {
    return (
      <WideWindowFrame>
        <ClosedByUserCover />
      </WideWindowFrame>
    )
  }
  return (
    <ProviderScope value={container}>
      <WideWindowFrame>
        <title>{S.appName}</title>
        <ConnectionLostNotice />
        {wasOpen && <OpenDiary container={container} isLocked={locked} isTaken={isTaken} />}
        {locked && !isTaken && <LockScreen />}
        <ToastRegion />
        <IconButtonTooltip />
        {isTaken && <OpenInOtherTabCover />}
      </WideWindowFrame>
    </ProviderScope>
  )
}

interface OpenDiaryProps {
  readonly container: ProviderContainer
  readonly isLocked: boolean
  readonly isTaken: boolean
}

function OpenDiary({ container, isLocked, isTaken }: OpenDiaryProps) {
  useEffect(() => void initGlobal(container), [container])
  useEffect(reportDatabaseRecovery, [])
  useEffect(showSyncResults, [])
  useEffect(keepScreenOnDuringSync, [])
  useEffect(() => syncOnVisibilityChange(container), [container])
  useEffect(() => showNearbyRequests(container), [container])
  useEffect(() => checkForUpdatesWhenVisible(container), [container])
  const isBusy = useSignal(isLoadingCoverShown)
  const unopened = useDatabaseError()
  return (
    <>
      <div
        className={styles.layers}
        data-locked={isLocked}
        inert={isLocked || isTaken || isBusy || unopened !== null}
      >
        <LayerStackView errorView={CustomError} />
      </div>
      <LoadingCover />
      {unopened && <DatabaseErrorCover {...unopened} />}
    </>
  )
}

/** Prepares navigation, state, theme and the home page. Must run before the first render. */
function prepare(): ProviderContainer {
  Object.assign(NavigationHelper, dialogComponents, pageComponents)
  const container = new ProviderContainer()
  AppGlobalRef.init(container)
  applyLanguageAndHaptics(container)
  applyTheme(container)
  if (layers.layers.value.length === 0)
    void layers.push({ name: '/', view: { kind: 'page', content: <HomePage />, transition: 'slide' } })
  return container
}

function reportNavigation(): () => void {
  const report = (screen: string) => void core.errors.setCurrentScreen(screen).catch(() => {})
  // Error reports name the current screen. Top panels and popovers belong to the page on which they were opened, so they don't
  // count as screens.
  const routes = computed(() =>
    layers.layers.value.filter(({ view }) => view.kind !== 'top' && view.kind !== 'attached'),
  )
  return trackScreenForErrorReports(routes, report)
}
