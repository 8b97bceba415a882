import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { vomoThemeColorProvider } from '#app/theme/chosen_seed_color/vomo_theme_color.ts'
import { VomoColor } from '#app/theme/preset_seed_colors.ts'
import { customThemeProvider } from '#app/theme/selected_custom_themes.ts'
import { vomoThemeModeProvider } from '#app/theme/vomo_theme_mode.ts'
import { ColorChoices } from '#app/widgets/colour/color_choices.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { S } from '#common/texts/s.ts'

/** Page with settings for light or dark mode, and for the colour from which the app's theme is generated. */
export function SettingsThemePage() {
  const mode = useWatch(vomoThemeModeProvider)
  const themeMode = useNotifier(vomoThemeModeProvider)
  const seed = useWatch(vomoThemeColorProvider)
  const themeColor = useNotifier(vomoThemeColorProvider)
  const isCustom = useWatch(customThemeProvider, ({ enable }) => enable)
  const custom = useNotifier(customThemeProvider)
  /** A custom theme ignores both the mode and the colour that are set here, so changing one of them turns custom themes off. */
  const disableCustomTheme = () => {
    if (isCustom) custom.enableCustomTheme(false)
  }
  return (
    <PageScaffold appBar={<VomoAppBar title={S.theme} />}>
      <SingleChoiceSection
        choices={[
          { value: 'system', title: S.followSystem },
          { value: 'light', title: S.lightMode },
          { value: 'dark', title: S.darkMode },
        ]}
        chosen={mode}
        onChosen={(each) => {
          themeMode.update(each)
          disableCustomTheme()
        }}
      />
      <AppSection header={S.themeColor}>
        <ColorChoices
          label={S.themeColor}
          colors={VomoColor.colors}
          color={seed}
          onChosen={(color) => {
            themeColor.update(color)
            disableCustomTheme()
          }}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
