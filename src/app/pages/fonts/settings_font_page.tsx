import { CheckIcon } from '@phosphor-icons/react/Check'
import { useState } from 'react'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier } from '#app/providers/provider_scope.tsx'
import { vomoFontConfigProvider } from '#app/theme/user_fonts/chosen_font.ts'
import { fontConfigProvider } from '#app/theme/user_fonts/font_config.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { ThemeFontInfo } from '#common/records/themes/theme_font_settings.ts'
import { S } from '#common/texts/s.ts'
import { FontPreview } from './font_preview.tsx'
import { FontSettings } from './font_settings.tsx'
import styles from './fonts.module.css'

interface Props {
  /**
   * Set if the user is choosing the font of a theme. `font` is the theme's current font. The app's own font then stays as it
   * is.
   */
  readonly forTheme: { readonly font: ThemeFontInfo | null } | undefined
}

/**
 * Page with the font settings of the app or of a theme. Only a tap on the check mark returns them, and saves them if they are
 * the app's own.
 */
export function SettingsFontPage({ forTheme }: Props) {
  const container = useContainer()
  const [font, setFont] = useState(() => ({ ...container.read(fontConfigProvider), ...forTheme?.font }))
  const own = useNotifier(vomoFontConfigProvider)
  const save = () => {
    if (!forTheme) own.updateFont(font)
    NavigationHelper.pop(font)
  }
  const bar = (
    <VomoAppBar
      title={S.font}
      actions={
        <>
          <PageHelpButton name="fontHelp" />
          <IconButton label={S.done} onTap={save}>
            <CheckIcon size={22} />
          </IconButton>
        </>
      }
    />
  )
  return (
    <PageScaffold appBar={bar}>
      <FontSettings font={font} onChanged={setFont} />
      <p className={styles.tips}>{S.fontSettingTips}</p>
      <FontPreview font={font} />
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
