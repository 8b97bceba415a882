import { choosePictureOrLink } from '#app/device/choose_picture_or_link.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { customThemeColorProvider } from '#app/theme/custom_theme_in_use/custom_theme_color.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { AppSlider } from '#app/widgets/fields/app_slider.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { ClearableRow } from '#app/widgets/rows/clearable_row.tsx'
import type { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import { S } from '#common/texts/s.ts'
import styles from './home_background_settings.module.css'

interface Props {
  readonly config: HomeBackgroundConfig
  readonly isOfTheme: boolean
  readonly onChanged: (changes: Partial<HomeBackgroundConfig>) => void
  readonly onConfirm: () => void
}

/** Number of steps of the slider between a transparent and an opaque entry card. */
const opacitySteps = 20

export function HomeBackgroundSettings({ config, isOfTheme, onChanged, onConfirm }: Props) {
  const { backgroundImage: picture, diaryAlpha } = config
  const isOverridden = useWatch(customThemeColorProvider, (theme) => Boolean(theme?.homeBg)) && !isOfTheme
  const choose = async () => {
    const chosen = await choosePictureOrLink(picture)
    if (chosen !== null) onChanged({ backgroundImage: chosen })
  }
  return (
    <>
      {isOverridden && <p className={styles.hint}>{S.customThemeBackgroundOverridesHomeBackground}</p>}
      <div>
        <ClearableRow
          title={S.addBackgroundImage}
          picture={picture}
          onTap={() => void choose()}
          onClear={picture ? () => onChanged({ backgroundImage: '' }) : undefined}
        />
        <AppSwitchListTile
          title={S.statusBarIconAndTextColor}
          value={config.darkStatusBar}
          onChanged={(darkStatusBar) => onChanged({ darkStatusBar })}
        />
        <AppSwitchListTile
          title={S.toolbarIconAndTextColor}
          value={config.darkTitleBar}
          onChanged={(darkTitleBar) => onChanged({ darkTitleBar })}
        />
        <AppSwitchListTile
          title={S.blurBackground}
          value={config.blurBackground}
          onChanged={(blurBackground) => onChanged({ blurBackground })}
        />
      </div>
      <div className={styles.alpha}>
        <span>
          {S.diaryBackgroundAlpha}
          <output>{diaryAlpha}</output>
        </span>
        <AppSlider
          label={S.diaryBackgroundAlpha}
          min={0}
          max={opacitySteps}
          value={Math.round(diaryAlpha * opacitySteps)}
          onChanged={(step) => onChanged({ diaryAlpha: step / opacitySteps })}
        />
      </div>
      <div className={styles.confirm}>
        <AppButton text={S.confirm} onTap={onConfirm} />
      </div>
    </>
  )
}
