import { ImageIcon } from '@phosphor-icons/react/Image'
import { useState } from 'react'
import { MediaHelper } from '#app/device/media_helper.ts'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppColorListTile } from '#app/pages/theme/colour_picker_row.tsx'
import { type MagicLevel, themeFromColor } from '#app/theme/theme_being_edited/theme_from_color.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { S } from '#common/texts/s.ts'
import { mainPhotoColor } from './main_photo_color.ts'
import styles from './theme_magic_view.module.css'

/** Dialog that generates a theme from one colour and returns the theme, or null if the user cancels. */
export function ThemeMagicView({ theme }: { readonly theme: ThemeColor }) {
  const [color, setColor] = useState(theme.primary)
  const [level, setLevel] = useState<MagicLevel>(1)
  const takeFromPhoto = () =>
    saveOrToast(async () => {
      const [photo] = await MediaHelper.pickMedia('image', { maxCount: 1 })
      if (!photo) return
      const mainColor = await mainPhotoColor(photo.path)
      if (mainColor === null) ToastHelper.showToast(S.loadFailedWithError(S.errorFileDamaged))
      else setColor(mainColor)
    })
  return (
    <div className={styles.view}>
      <ScreenReaderTitle text={S.theme} />
      <div className={styles.help}>
        <PageHelpButton name="magicThemeHelp" />
      </div>
      <AppSection>
        <AppColorListTile title={S.primaryColor} color={color} onChanged={setColor} />
        <AppListTile title={S.pickFromAlbum} trailing={<ImageIcon size={22} />} onTap={takeFromPhoto} />
      </AppSection>
      <SingleChoiceSection
        header={S.primaryColorLevelHint}
        choices={[
          { value: 1, title: S.levelOne, subtitle: S.levelOneDesc },
          { value: 2, title: S.levelTwo, subtitle: S.levelTwoDesc },
        ]}
        chosen={level}
        onChosen={setLevel}
      />
      <div className={styles.button}>
        <AppButton
          text={S.generate}
          onTap={() => NavigationHelper.pop(themeFromColor(theme, color, level))}
        />
      </div>
    </div>
  )
}
