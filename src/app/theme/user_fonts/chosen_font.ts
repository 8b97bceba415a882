import { notifierProvider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { type FontInfo, FontPreference } from '#common/records/themes/font_preference.ts'

/** The setting for the app's font: the one that the user has chosen, and the list of fonts to choose from. */
class VomoFontConfig extends SettingRecordNotifier<'font_preference'> {
  constructor() {
    super('font_preference')
  }

  update(preference: FontPreference): void {
    if (!isDeepEqual(preference, this.state)) void this.replace(preference)
  }

  updateFont(preference: FontPreference): void {
    this.update({ ...preference, fontList: this.state.fontList })
  }

  addFont(fonts: readonly FontInfo[]): void {
    this.update({ ...this.state, fontList: [...this.state.fontList, ...fonts] })
  }

  /** Removes a font from the list of fonts to choose from. If it is the current font, it stays in use. */
  removeFont({ fontFamily }: FontInfo): void {
    const fontList = this.state.fontList.filter((font) => font.fontFamily !== fontFamily)
    this.update({ ...this.state, fontList })
  }

  protected override empty(): FontPreference {
    return FontPreference.builtIn
  }
}

export const vomoFontConfigProvider = notifierProvider('vomoFontConfigProvider', () => new VomoFontConfig())
