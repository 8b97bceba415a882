import '../theme/fonts.css'
import '../theme/tokens.css'
import '../theme/base.css'
import { computed } from '@preact/signals-core'
import { useEffect, useState } from 'react'
import { S } from '../../common/texts/s.ts'
import { connectionState } from '../bridge/connection.ts'
import { core } from '../bridge/core.ts'
import { listenForBack } from '../layers/back.ts'
import { useLanguage } from '../layers/language.ts'
import { LayerHost } from '../layers/layer_host.tsx'
import { layers } from '../layers/layers.ts'
import { loadingText } from '../layers/loading.ts'
import { useSignal } from '../layers/use_signal.ts'
import { VomoNavigatorObserver } from '../navigation/vomo_navigator_observer.ts'
import { HomePage } from '../pages/home/home_page.tsx'
import { AppGlobalRef } from '../providers/app_global_ref.ts'
import { ProviderContainer } from '../providers/provider_container.ts'
import { ProviderScope } from '../providers/provider_scope.tsx'
import { VomoStateObserver } from '../providers/vomo_state_observer.ts'
import { followDiaryConfig } from '../state/follow_diary_config.ts'
import { tagListProvider } from '../state/tag_list.ts'
import { followTheme } from '../theme/follow_theme.ts'
import { CustomError } from '../widgets/custom_error.tsx'
import { LostNotice, TakenCover } from './connection_notice.tsx'
import styles from './diary_root.module.css'
import { LoadingCover } from './loading_cover.tsx'
import { Phone } from './phone.tsx'
import { ToastPlace } from './toast_place.tsx'

/** All that the diary shows. It is drawn once the page knows its settings. */
export function DiaryRoot() {
  const [container] = useState(prepare)
  useEffect(listenForBack, [])
  useEffect(reportNavigation, [])
  // After the first page is drawn, which waits for no database. A new diary is created here, in the person's language.
  useEffect(() => void container.notifier(tagListProvider).refresh(), [container])
  useLanguage()
  const isCovered = useSignal(loadingText) !== undefined
  const isTaken = useSignal(connectionState) === 'taken'
  return (
    <ProviderScope container={container}>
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
    </ProviderScope>
  )
}

/** Before anything is drawn: the state holders, the language, the theme, and the page that lies under all others. */
function prepare(): ProviderContainer {
  const container = new ProviderContainer({ observer: new VomoStateObserver() })
  AppGlobalRef.init(container)
  followDiaryConfig(container)
  followTheme(container)
  if (layers.layers.value.length === 0)
    void layers.push({ name: '/', view: { kind: 'page', content: <HomePage />, transition: 'slide' } })
  return container
}

function reportNavigation(): () => void {
  const report = (screen: string) => void core.errors.setCurrentScreen(screen).catch(() => {})
  // Panels from above belong to the page on which they were opened.
  const routes = computed(() => layers.layers.value.filter(({ view }) => view.kind !== 'top'))
  return new VomoNavigatorObserver(routes, report).dispose
}
