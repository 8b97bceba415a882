import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AutoLocationSwitch } from '#app/pages/settings/auto_location_switch.tsx'
import { PreferenceSwitch } from '#app/pages/settings/preference_switch.tsx'
import { BuiltInWeatherList, OfferedWeatherEmojis } from '#app/pages/settings/weather_settings.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { secondaryConfigStateProvider } from '#app/state/preferences/calendar_and_editor_preferences.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { proConfigStateProvider } from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'
import styles from './edit_ui_setting.module.css'

/** Settings for the editor, its buttons, and the available moods and weathers. */
export function EditUISetting() {
  return (
    <>
      <AppSection>
        <PreferenceSwitch field="readClipboard" title={S.autoReadClipboard} />
        <AutoLocationSwitch />
        <PageSwitch field="articleIndent" title={S.articleIndent} />
        <PageSwitch field="editWidthSameWithCard" title={S.editWidthSameWithCard} />
        <AppListTile
          title={S.functionButtonSizeOrder}
          onTap={NavigationHelper.goCustomEditFunctionOrderPage}
        />
      </AppSection>
      <AppSection header={S.richEditor}>
        <ButtonArrangementMode />
        <AppListTile title={S.buttonOrder} onTap={NavigationHelper.goCustomRichEditorOrderPage} />
      </AppSection>
      <Moods />
      <AppSection>
        <PreferenceSwitch field="normalWeather" title={S.normalWeather} />
        <BuiltInWeatherList />
      </AppSection>
      <AppSection>
        <PreferenceSwitch field="emojiWeather" title={S.emojiWeather} subtitle={S.emojiWeatherEnableHint} />
        <OfferedWeatherEmojis />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}

interface PageSwitchProps {
  readonly field: 'articleIndent' | 'editWidthSameWithCard'
  readonly title: string
}

function PageSwitch({ field, title }: PageSwitchProps) {
  const config = useNotifier(secondaryConfigStateProvider)
  const isOn = useWatch(secondaryConfigStateProvider, (values) => values[field])
  return <AppSwitchListTile title={title} value={isOn} onChanged={(value) => config.change(field, value)} />
}

/** Setting for the layout of the text formatting buttons. */
function ButtonArrangementMode() {
  const config = useNotifier(diaryConfigStateProvider)
  const isGrid = useWatch(diaryConfigStateProvider, ({ editStyle }) => editStyle === 0)
  const choose = async () => {
    const style = await NavigationHelper.goCustomRichEditorStyleDialog()
    if (style) config.choose('editStyle', style)
  }
  return (
    <AppListTile
      title={S.buttonArrangementMode}
      valueText={isGrid ? S.grid : S.horizontalList}
      onTap={choose}
    />
  )
}

function Moods() {
  const config = useNotifier(proConfigStateProvider)
  const reset = async () => {
    const isSure = await NavigationHelper.showWarn({ title: S.resetEmoji, content: S.resetEmojiConfirm })
    if (isSure) config.resetEmojis()
  }
  return (
    <AppSection header={S.mood}>
      <AppListTile
        title={S.emoji}
        trailing={
          <span className={styles.buttons}>
            <AppButton text={S.reset} look="secondary" size="small" onTap={() => void reset()} />
            <View onTap={NavigationHelper.goEmoji} />
          </span>
        }
      />
      <AppListTile
        title={S.mapleMood}
        trailing={<View onTap={() => NavigationHelper.goCalvorinMoodManagerEmoji(true)} />}
      />
      <AppListTile
        title={S.greenCalvorinMood}
        trailing={<View onTap={() => NavigationHelper.goCalvorinMoodManagerEmoji(false)} />}
      />
    </AppSection>
  )
}

const View = ({ onTap }: { readonly onTap: () => void }) => (
  <AppButton text={S.view} look="secondary" size="small" onTap={onTap} />
)
