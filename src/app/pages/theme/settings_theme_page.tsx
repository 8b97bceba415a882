import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { vomoThemeColorProvider } from '#app/theme/vomo_theme_color.ts'
import { vomoThemeModeProvider } from '#app/theme/vomo_theme_mode.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import { SeedColorGrid } from './seed_color_grid.tsx'

/** How bright the diary is, and from which colour it grows. */
export function SettingsThemePage() {
  const mode = useWatch(vomoThemeModeProvider)
  const themeMode = useNotifier(vomoThemeModeProvider)
  const seed = useWatch(vomoThemeColorProvider)
  const themeColor = useNotifier(vomoThemeColorProvider)
  const modes = [
    ['system', S.followSystem],
    ['light', S.lightMode],
    ['dark', S.darkMode],
  ] as const
  return (
    <PageScaffold appBar={<VomoAppBar title={S.theme} />}>
      <AppSection isOneOf>
        {modes.map(([each, title]) => (
          <AppCheckListTile
            key={each}
            title={title}
            selected={each === mode}
            onChanged={() => themeMode.update(each)}
          />
        ))}
      </AppSection>
      <AppSection header={S.themeColor}>
        <SeedColorGrid color={seed} onChanged={(color) => themeColor.update(color)} />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
