/*
 * Draws the widgets from a shared signal that is fed by a connection opened on mount. The same
 * signal drives two paths: an effect passes its clock offset and language on to the page, and
 * rendering hands the data to the board. A stranger gets a cover instead.
 */
import { useEffect } from 'react'
import { followWidgets, isStranger, widgetData } from '#app/bridge/widget_line.ts'
import { showLanguage, useLanguage } from '#app/layers/language.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { WidgetBoard } from '#app/pages/widgets/widget_board.tsx'
import { S } from '#common/texts/s.ts'
import { setClockOffset } from '#common/time/clock.ts'
import { LockedCover } from './connection_notice.tsx'
import { Desk } from './desk.tsx'
import styles from './widgets_root.module.css'

/** A page beside the diary that only draws its widgets, to keep open or to pin. */
export function WidgetsRoot({ only }: { readonly only: string | null }) {
  useEffect(followWidgets, [])
  useEffect(
    () =>
      widgetData.subscribe((data) => {
        // While there is no data, the clock and language stay as they are.
        if (!data) return
        setClockOffset(data.clockOffset)
        showLanguage(data.language)
      }),
    [],
  )
  useLanguage()
  const data = useSignal(widgetData)
  if (useSignal(isStranger)) {
    return (
      <Desk>
        <LockedCover />
      </Desk>
    )
  }
  // Before the first data arrives, the page has a title but no board.
  return (
    <div className={styles.root}>
      <title>{`${S.widget} · ${S.appName}`}</title>
      {data && <WidgetBoard data={data} only={only} />}
    </div>
  )
}
