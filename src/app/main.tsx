/*
 * Starts the app in the browser. The path `/widgets` gets only the page of widgets. Any other
 * path, unless it is redirected, first sets up preferences, startup times and error reports, then
 * draws a cover and waits for the connection. The diary replaces the cover in the same React root
 * once `connect` has resolved. From then on an effect watches for a moment when a reload is
 * harmless.
 */
import { effect } from '@preact/signals-core'
import { createRoot } from 'react-dom/client'
import { LogHelper } from '#common/logging/logger.ts'
import { StartupPerformanceTracker } from '#common/logging/startup_performance_tracker.ts'
import { languageFromLocale } from '#common/texts/language.ts'
import { connect, connectionState, needsReload } from './bridge/connection.ts'
import { linkThatOpenedApp } from './bridge/link_that_opened_app.ts'
import { reloadMediaWithNewToken } from './bridge/media_urls.ts'
import { redirectToLocalhost } from './bridge/redirect_to_localhost.ts'
import { BugHelper, reportUncaughtErrors } from './bridge/report_errors_to_core.ts'
import { startupTimes } from './bridge/startup_times.ts'
import { ErrorBoundary } from './layers/error_boundary.tsx'
import { switchLanguage } from './layers/language.ts'
import { layers } from './layers/layers.ts'
import { widgetLinkWindowName } from './pages/widgets/widget_link_window_name.ts'
import { DiaryRoot } from './root/diary_root.tsx'
import { OtherTabOrNoAccessCover } from './root/other_tab_or_no_access_cover.tsx'
import { StandaloneWidgetsPage } from './root/standalone_widgets_page.tsx'
import { preloadAppFontForDate } from './theme/preload_app_font.ts'
import { CustomError } from './widgets/feedback/render_error/custom_error.tsx'

async function runAppBasic(): Promise<void> {
  if (location.pathname === '/widgets') return drawWidgets()
  if (redirectToLocalhost()) return
  window.name = widgetLinkWindowName
  applyBrowserPreferences()
  const tracker = new StartupPerformanceTracker(console.debug, performance)
  tracker.init()
  // A function and not a list, so that a later call also sees the checkpoints that are added after
  // this line.
  startupTimes.steps = () => tracker.allCheckpoints
  // The query is copied here because the address is replaced by `/` further down, after which
  // `location.search` is empty.
  linkThatOpenedApp.query = new URLSearchParams(location.search)
  reportUncaughtErrors()
  LogHelper.setupLogger((level, text) => (level === 'SEVERE' ? console.error : console.warn)(text))
  tracker.checkpoint('logger_setup')

  const root = createRoot(document.getElementById('diary') as HTMLElement, {
    onCaughtError: (error) => BugHelper.reportFatalError(error),
    onUncaughtError: (error) => BugHelper.reportFatalError(error),
  })
  root.render(<OtherTabOrNoAccessCover />)
  reloadMediaWithNewToken()
  try {
    await connect()
  } catch (error) {
    root.render(<CustomError error={error as Error} />)
    // Throwing again ends the startup here, so the diary is never drawn over the error view and
    // the address keeps its query.
    throw error
  }
  tracker.checkpoint('locator_setup_complete')

  // The start URL contains the access key. The browser has stored the key by now, and the user may share the URL, so the key is
  // removed from it.
  if (location.search) history.replaceState(history.state, '', '/')
  root.render(
    <ErrorBoundary errorView={CustomError}>
      <DiaryRoot />
    </ErrorBoundary>,
  )
  tracker.checkpoint('run_app_called')
  // The callback of `requestAnimationFrame` runs before the browser paints. The timeout moves the
  // mark to a later task, after that frame.
  requestAnimationFrame(() => setTimeout(() => tracker.markFirstFrameRendered()))

  // If only the first page is open, the user isn't writing, and a reload loses nothing.
  effect(() => {
    // The effect runs again when a signal that it has read changes. If a reload becomes due while
    // two layers are open, it waits, and happens when the number falls back to 1 with the
    // connection open.
    const isIdle = connectionState.value === 'open' && layers.layers.value.length === 1
    if (needsReload.value && isIdle) location.reload()
  })
}

/** Until the settings are loaded, the page uses the language and colour scheme of the browser. */
function applyBrowserPreferences(): void {
  document.documentElement.dataset.theme = matchMedia('(prefers-color-scheme: dark)').matches
    ? 'dark'
    : 'light'
  switchLanguage(languageFromLocale(navigator.language))
  preloadAppFontForDate()
}

function drawWidgets(): void {
  applyBrowserPreferences()
  // Null if the address has no such parameter.
  const only = new URLSearchParams(location.search).get('only')
  createRoot(document.getElementById('diary') as HTMLElement).render(<StandaloneWidgetsPage only={only} />)
}

void runAppBasic()
