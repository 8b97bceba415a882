import { QuestionIcon } from '@phosphor-icons/react/Question'
import { useState } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoTabBar } from '#app/widgets/page/tabs_within_page.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { S } from '#common/texts/s.ts'
import { DiaryUISetting } from './tabs/diary_ui_setting.tsx'
import { EditUISetting } from './tabs/edit_ui_setting.tsx'
import { HomeUISetting } from './tabs/home_ui_setting.tsx'
import { ImageUISetting } from './tabs/image_ui_setting.tsx'
import { SettingsBasicUI } from './tabs/settings_basic_ui.tsx'

/** Page with tabs for the settings of appearance and behaviour. `initialIndex` is the tab that opens first. */
export function SettingsDataPage({ initialIndex }: { readonly initialIndex: number }) {
  const [selected, select] = useState(initialIndex)
  const describe = () =>
    void NavigationHelper.showGotWarn({ title: S.description, content: S.emojiWeatherSelectorDesc })
  return (
    <PageScaffold
      scrollsItself
      appBar={
        <>
          <VomoAppBar
            title={S.ui}
            actions={
              <IconButton label={S.description} onTap={describe}>
                <QuestionIcon size={22} />
              </IconButton>
            }
          />
          <VomoTabBar
            tabs={[S.basic, S.homePage, S.diaryCard, S.editPage, S.imageTab]}
            selected={selected}
            onSelect={select}
          />
        </>
      }
    >
      <TabPages
        pages={[
          <SettingsBasicUI key="basic" />,
          <HomeUISetting key="home" />,
          <DiaryUISetting key="cards" />,
          <EditUISetting key="editor" />,
          <ImageUISetting key="images" />,
        ]}
        selected={selected}
        onSelect={select}
      />
    </PageScaffold>
  )
}
