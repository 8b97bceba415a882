import { S } from '../../../common/texts/s.ts'
import { FilePickerHelper } from '../../device/file_picker_helper.ts'
import { withLoading } from '../../layers/loading.ts'
import { FontHelper } from '../../theme/font_helper.ts'

/** Lets the person add fonts to the diary. Answers the names of the files that can be used. */
export async function loadFontFromFile(): Promise<string[]> {
  const picked = await FilePickerHelper.pickFiles()
  return picked.length === 0 ? [] : withLoading(S.pleaseWait, () => FontHelper.addFonts(picked))
}
