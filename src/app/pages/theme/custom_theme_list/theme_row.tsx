import { DotsThreeVerticalIcon } from '@phosphor-icons/react/DotsThreeVertical'
import { shareText } from '#app/device/share_text.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { ThemeColorView } from '#app/pages/theme/colour_sample.tsx'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { type ThemeColors, themeColorsProvider } from '#app/theme/list_of_themes/theme_colors.ts'
import { customThemeProvider } from '#app/theme/selected_custom_themes.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { showActionSheet } from '#app/widgets/sheets/action_sheet.tsx'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'
import { shortenText } from '#common/text/shorten_text.ts'
import { S } from '#common/texts/s.ts'
import styles from './theme_row.module.css'

/** Returns a theme's name, shortened if it is too long. Themes that are shared as links can have names of any length. */
export const shortThemeName = ({ name }: ThemeColor): string => shortenText(name, 110)

interface Props {
  readonly theme: ThemeColor
  readonly isChosen: boolean
}

/** Row in the list of the user's custom themes. A tap selects the theme. */
export function ThemeRow({ theme, isChosen }: Props) {
  const custom = useNotifier(customThemeProvider)
  const themes = useNotifier(themeColorsProvider)
  return (
    <div className={styles.row}>
      <AppCheckListTile
        title={shortThemeName(theme)}
        leading={<ThemeColorView color={theme.primary} />}
        selected={isChosen}
        trailingExtra={<span className={styles.room} />}
        onChanged={() => custom.themeColor(theme)}
      />
      <div className={styles.more}>
        <IconButton label={`${theme.name}, ${S.moreActions}`} onTap={() => void showActions(theme, themes)}>
          <DotsThreeVerticalIcon size={20} weight="bold" />
        </IconButton>
      </div>
    </div>
  )
}

function showActions(theme: ThemeColor, themes: ThemeColors): Promise<void> {
  return showActionSheet({
    title: shortThemeName(theme),
    pageName: '/SettingsCustomThemeOpPage',
    sections: [
      [
        { title: S.edit, run: () => NavigationHelper.goAddCustomThemeSettings(theme) },
        { title: S.shareCopy, run: () => shareText(SchemaHelper.toThemeSchema(theme)) },
        {
          title: S.submitTheme,
          run: () => NavigationHelper.goThemePost(SchemaHelper.toThemeSchema(theme)),
        },
      ],
      [
        {
          title: S.delete,
          isDestructive: true,
          async run() {
            const isConfirmed = await NavigationHelper.showWarn({
              title: S.deleteThemeConfirm,
              confirm: S.confirm,
            })
            if (isConfirmed) themes.delete(theme)
          },
        },
      ],
    ],
  })
}
