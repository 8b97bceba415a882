import { FilePickerHelper } from '#app/device/file_picker_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { FontHelper } from '#app/theme/user_fonts/font_helper.ts'
import { S } from '#common/texts/s.ts'

/** Lets the user pick font files and adds them to the app. Returns the names of the fonts that can be used. */
export async function loadFontFromFile(): Promise<string[]> {
  const picked = await FilePickerHelper.pickFiles()
  return picked.length === 0 ? [] : withLoadingCover(S.pleaseWait, () => FontHelper.addFonts(picked))
}
