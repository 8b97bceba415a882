import '../theme/fonts.css'
import '../theme/tokens.css'
import '../theme/base.css'
import { useEffect, useLayoutEffect, useState } from 'react'
import { S } from '../../common/texts/s.ts'
import { connectionState } from '../bridge/connection.ts'
import { core } from '../bridge/core.ts'
import { listenForBack } from '../layers/back.ts'
import { useLanguage } from '../layers/language.ts'
import { LayerHost } from '../layers/layer_host.tsx'
import { layers } from '../layers/layers.ts'
import { loadingText } from '../layers/loading.ts'
import { useSignal } from '../layers/use_signal.ts'
import { applyDiaryPreference } from '../navigation/diary_preference.ts'
import { VomoNavigatorObserver } from '../navigation/vomo_navigator_observer.ts'
import { HomePage } from '../pages/home/home_page.tsx'
import { followBrightness } from '../theme/brightness.ts'
import { CustomError } from '../widgets/custom_error.tsx'
import { LostNotice, TakenCover } from './connection_notice.tsx'
import styles from './diary_root.module.css'
import { LoadingCover } from './loading_cover.tsx'
import { Phone } from './phone.tsx'
import { ToastPlace } from './toast_place.tsx'

/** All that the diary shows. It is drawn once the page knows its settings. */
export function DiaryRoot() {
  useState(prepare)
  useLayoutEffect(followBrightness, [])
  useEffect(listenForBack, [])
  useEffect(reportNavigation, [])
  // Another tab may have changed them while it had the diary.
  useEffect(() => connectionState.subscribe((state) => state === 'open' && applyDiaryPreference()), [])
  useLanguage()
  const isCovered = useSignal(loadingText) !== undefined
  const isTaken = useSignal(connectionState) === 'taken'
  return (
    <Phone>
      <title>{S.appName}</title>
      <LostNotice />
      <div className={styles.layers} inert={isCovered || isTaken}>
        <LayerHost errorView={CustomError} />
      </div>
      <LoadingCover />
      <ToastPlace />
      {isTaken && <TakenCover />}
    </Phone>
  )
}

/** Before anything is drawn: the language, and the page that lies under all others. */
function prepare(): void {
  applyDiaryPreference()
  if (layers.layers.value.length > 0) return
  void layers.push({ name: '/', view: { kind: 'page', content: <HomePage />, transition: 'slide' } })
}

function reportNavigation(): () => void {
  const report = (screen: string) => void core.errors.setCurrentScreen(screen).catch(() => {})
  return new VomoNavigatorObserver(layers.layers, report).dispose
}
