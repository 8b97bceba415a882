import { PlusIcon } from '@phosphor-icons/react/Plus'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { customThemeColorProvider } from '#app/theme/custom_theme_in_use/custom_theme_color.ts'
import { themeColorsProvider } from '#app/theme/list_of_themes/theme_colors.ts'
import { customThemeProvider } from '#app/theme/selected_custom_themes.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { ThemeOrTemplateMarketButton } from '#app/widgets/buttons/theme_or_template_market_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { useAppBarSearch } from '#app/widgets/page/use_app_bar_search.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'
import { shortThemeName, ThemeRow } from './theme_row.tsx'

/** Page that lists the user's custom themes, with switches to enable custom themes and to use a random one. */
export function SettingsCustomThemePage() {
  const themes = useWatch(themeColorsProvider)
  const search = useAppBarSearch(`${S.customTheme}(${themes.length})`, S.themeSearchHint)
  const chosenId = useChosenId()
  const shown = themes.filter(({ name }) => name.includes(search.word))
  const bar = (
    <VomoAppBar
      title={search.title}
      actions={
        <>
          {search.button}
          <PageHelpButton name="customThemeHelp" />
          <IconButton label={S.addTheme} onTap={() => void NavigationHelper.goAddCustomThemeSettings()}>
            <PlusIcon size={22} />
          </IconButton>
        </>
      }
    />
  )
  return (
    <PageScaffold appBar={bar}>
      <Switches />
      <ThemeOrTemplateMarketButton text={S.themeMarket} onTap={NavigationHelper.goThemeMarket} />
      {shown.length > 0 && (
        <AppSection isOneOf>
          {shown.map((theme) => (
            <ThemeRow key={theme.themeId} theme={theme} isChosen={theme.themeId === chosenId} />
          ))}
        </AppSection>
      )}
      <AppSafeBottomSpace height={16} />
    </PageScaffold>
  )
}

function Switches() {
  const { enable, random } = useWatch(customThemeProvider)
  const custom = useNotifier(customThemeProvider)
  const current = useWatch(customThemeColorProvider, (theme) => theme && shortThemeName(theme))
  return (
    <AppSection>
      <AppSwitchListTile
        title={S.enable}
        subtitle={current === null ? undefined : S.currentThemeName(current)}
        value={enable}
        onChanged={(value) => custom.enableCustomTheme(value)}
      />
      <AppSwitchListTile
        title={S.randomTheme}
        value={random}
        onChanged={(value) => custom.randomCustomTheme(value)}
      />
    </AppSection>
  )
}

/**
 * Returns the id of the custom theme that is marked as selected: the one in use, or the one for light mode if custom themes are
 * off.
 */
function useChosenId(): string {
  const current = useWatch(customThemeColorProvider, (theme) => theme?.themeId)
  const chosen = useWatch(customThemeProvider, ({ name }) => name)
  return current ?? chosen
}
