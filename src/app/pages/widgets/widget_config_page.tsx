import { useState } from 'react'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { type WidgetPart, widgetConfigStateProvider } from '#app/state/widgets/widget_config_state.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoTabBar } from '#app/widgets/page/tabs_within_page.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { S } from '#common/texts/s.ts'
import { saveWidgetSettings } from './save_widget_settings.ts'
import styles from './widget_config_page.module.css'
import { widgetNames } from './widget_names.ts'
import { WidgetSettings } from './widget_settings.tsx'

const parts = Object.keys(widgetNames) as readonly WidgetPart[]

/** Page with settings for the seven home screen widgets, one tab for each. */
export function WidgetConfigPage() {
  const [tab, setTab] = useState(0)
  const config = useNotifier(widgetConfigStateProvider)
  return (
    <PageScaffold
      scrollsItself
      appBar={
        <VomoAppBar title={S.widgetConfig} actions={<PageHelpButton name="widgetHelp" label={S.help} />} />
      }
    >
      <VomoTabBar tabs={parts.map((part) => widgetNames[part]())} selected={tab} onSelect={setTab} />
      <TabPages
        pages={parts.map((part) => <WidgetSettings key={part} part={part} />)}
        selected={tab}
        onSelect={setTab}
      />
      <div className={styles.save}>
        <AppButton text={S.save} onTap={() => void saveWidgetSettings(config)} />
      </div>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
