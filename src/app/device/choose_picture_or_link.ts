import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { askForImageLink } from './ask_for_image_link.ts'
import { MediaHelper } from './media_helper.ts'

/**
 * Asks for a picture from the album or the web. Returns null if the user cancels, and an empty text if the user wants no
 * picture.
 */
export async function choosePictureOrLink(current: string): Promise<string | null> {
  const source = await NavigationHelper.pickImage()
  if (source === 'none') return ''
  if (source === 'link') return askForImageLink(isWebLink(current) ? current : '')
  if (source === null) return null
  const [photo] = await MediaHelper.pickMedia('image', { maxCount: 1 })
  return photo?.path ?? null
}
