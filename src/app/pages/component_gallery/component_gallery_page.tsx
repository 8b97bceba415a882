import { PaletteIcon } from '@phosphor-icons/react/Palette'
import { useState } from 'react'
import { AppTheme } from '#app/theme/scoped_theme/app_theme.tsx'
import { themeFromColor } from '#app/theme/theme_being_edited/theme_from_color.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoTabBar } from '#app/widgets/page/tabs_within_page.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { ButtonsTab } from './buttons_tab.tsx'
import { CardsTab } from './cards_tab.tsx'
import styles from './component_gallery_page.module.css'
import { DateTimePickersTab } from './date_time_pickers_tab.tsx'
import { EmptyPageDrawingsTab } from './empty_page_drawings_tab.tsx'
import { LayersTab } from './layers_tab.tsx'
import { PicturesTab } from './pictures_tab.tsx'
import { RowsTab } from './rows_tab.tsx'
import { SmallViewsTab } from './small_views_tab.tsx'

const tabs = {
  AppListTile: RowsTab,
  AppButton: ButtonsTab,
  DeleteChip: SmallViewsTab,
  CommonPlaceholder: EmptyPageDrawingsTab,
  CupertinoDatePicker: DateTimePickersTab,
  DiaryImage: PicturesTab,
  NavigationHelper: LayersTab,
  DiariesView: CardsTab,
}

const sample = { name: '', darkMode: false, themeId: '' }
/** Themes in which developers can view the controls. Null is the theme that the user has chosen. */
const themes = [null, themeFromColor(sample, 0xff2e7d32, 1), themeFromColor(sample, 0xff1565c0, 2)]

/** Page for developers that shows the shared controls in all their states, under their names in the code. */
export function ComponentGalleryPage() {
  const [selected, setSelected] = useState(0)
  const [themeIndex, setThemeIndex] = useState(0)
  const names = Object.keys(tabs)
  const theme = themes[themeIndex]
  const page = (
    <PageScaffold
      scrollsItself
      appBar={
        <>
          <VomoAppBar
            title="GalleryPage"
            darkStatusBar={theme ? !theme.darkMode : undefined}
            actions={
              <IconButton label="AppTheme" onTap={() => setThemeIndex((themeIndex + 1) % themes.length)}>
                <PaletteIcon size={22} />
              </IconButton>
            }
          />
          <VomoTabBar tabs={names} selected={selected} onSelect={setSelected} />
        </>
      }
    >
      <TabPages
        pages={Object.entries(tabs).map(([name, Tab]) => <Tab key={name} />)}
        selected={selected}
        onSelect={setSelected}
      />
    </PageScaffold>
  )
  return theme ? (
    <AppTheme theme={theme}>
      <div className={styles.themed}>{page}</div>
    </AppTheme>
  ) : (
    page
  )
}
