import { CheckIcon } from '@phosphor-icons/react/Check'
import { useState } from 'react'
import { HelpButton } from '#app/device/help_button.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier } from '#app/providers/provider_scope.tsx'
import { fontConfigProvider } from '#app/theme/font_config.ts'
import { vomoFontConfigProvider } from '#app/theme/vomo_font_config.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { ThemeFontInfo } from '#common/records/themes/theme_font_info.ts'
import { S } from '#common/texts/s.ts'
import { FontExample } from './font_example.tsx'
import { FontRows } from './font_rows.tsx'
import styles from './fonts.module.css'

interface Props {
  /** The theme that is to bring the font, with the one that it has. The diary's own stays as it is then. */
  readonly forTheme: { readonly font: ThemeFontInfo | null } | undefined
}

/** The letters of the diary, and the measures of its entries. Only the tick keeps them, and answers them. */
export function SettingsFontPage({ forTheme }: Props) {
  const container = useContainer()
  const [font, setFont] = useState(() => ({ ...container.read(fontConfigProvider), ...forTheme?.font }))
  const own = useNotifier(vomoFontConfigProvider)
  const keep = () => {
    if (!forTheme) own.updateFont(font)
    NavigationHelper.pop(font)
  }
  const bar = (
    <VomoAppBar
      title={S.font}
      actions={
        <>
          <HelpButton name="fontHelp" />
          <IconButton label={S.done} onTap={keep}>
            <CheckIcon size={22} />
          </IconButton>
        </>
      }
    />
  )
  return (
    <PageScaffold appBar={bar}>
      <FontRows font={font} onChanged={setFont} />
      <p className={styles.tips}>{S.fontSettingTips}</p>
      <FontExample font={font} />
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
