import type { LayerResult } from '#app/navigation/layer_result.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { S } from '#common/texts/s.ts'

/** Asks for the address of a picture on the web. */
export function askForImageLink(link = ''): LayerResult<string> {
  return NavigationHelper.showEditDialog({
    text: link,
    hint: S.inputImageLink,
    look: 'name',
    validate: (text) => (isWebLink(text) && URL.canParse(text) ? undefined : S.inputCorrectImageLink),
  })
}
