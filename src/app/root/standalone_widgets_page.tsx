/*
 * Starts the widget data subscription on mount and draws the widgets from the newest value. Each
 * value also carries a clock offset and a language, which are applied to this page before anything
 * else uses them here. Without access, a cover takes the place of the widgets.
 */
import { useEffect } from 'react'
import { hasNoAccess, subscribeToWidgetData, widgetData } from '#app/bridge/widget_connection.ts'
import { switchLanguage, useLanguage } from '#app/layers/language.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { WidgetsWithCurrentData } from '#app/pages/widgets/standalone_page/widgets_with_current_data.tsx'
import { S } from '#common/texts/s.ts'
import { setClockOffset } from '#common/time/clock.ts'
import { NoAccessCover } from './connection_notice.tsx'
import styles from './standalone_widgets_page.module.css'
import { WideWindowFrame } from './wide_window_frame.tsx'

/** A separate web page that shows only the diary's widgets. The user can keep it open or pin it. */
export function StandaloneWidgetsPage({ only }: { readonly only: string | null }) {
  useEffect(subscribeToWidgetData, [])
  useEffect(
    () =>
      widgetData.subscribe((data) => {
        if (!data) return
        setClockOffset(data.clockOffset)
        switchLanguage(data.language)
      }),
    [],
  )
  // The title reads its texts from S while rendering, so a language switch needs a new render to
  // show.
  useLanguage()
  const data = useSignal(widgetData)
  // This hook must run before the early return, because React expects the same hooks in each
  // render.
  if (useSignal(hasNoAccess)) {
    return (
      <WideWindowFrame>
        <NoAccessCover />
      </WideWindowFrame>
    )
  }
  return (
    <div className={styles.root}>
      <title>{`${S.widget} · ${S.appName}`}</title>
      {data && <WidgetsWithCurrentData data={data} only={only} />}
    </div>
  )
}
