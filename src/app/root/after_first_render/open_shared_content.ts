import { core } from '#app/bridge/core.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { retryCall, retryCallInBackground } from '#app/bridge/retry_call.ts'
import { markAsStillPhotos } from '#app/device/media_helper.ts'
import { readDurationAndThumbnail } from '#app/device/read_duration_and_thumbnail.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { whenHomeIsOnTop } from '#app/layers/when_home_is_on_top.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { vomoFontConfigProvider } from '#app/theme/user_fonts/chosen_font.ts'
import { FontHelper } from '#app/theme/user_fonts/font_helper.ts'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import type { ContentFromOtherApp } from '#common/files/content_from_other_app.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import { FontInfo } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'

/** Adds texts, files and fonts that the user has shared from other apps to the diary. Returns whether there were any. */
export async function openSharedContent(container: ProviderContainer): Promise<boolean> {
  const shared = await retryCallInBackground(() => core.session.shared())
  if (shared.text === '' && shared.files.length === 0) return false
  await whenHomeIsOnTop(() => saveOrToast(() => addShared(container, shared)))
  return true
}

/** Saves the content that another app has shared, and only then opens the new entry in the editor. */
async function addShared(container: ProviderContainer, shared: ContentFromOtherApp): Promise<void> {
  const { diary, names } = await withLoadingCover(S.pleaseWait, () => saveShared(container, shared))
  if (diary) await NavigationHelper.openEditor({ diary })
  if (names.length === 0) return
  const wantsToSee = await NavigationHelper.showWarn({ title: S.fontAdded, confirm: S.viewNow })
  if (wantsToSee) void NavigationHelper.goSelectFont()
}

const isFont = ({ name }: ChosenFile) => /\.(ttf|otf)$/i.test(name)

/**
 * Saves the content that another app has shared. Returns the new entry, if the content needs one, and the names of the added
 * fonts.
 */
async function saveShared(container: ProviderContainer, { id, text, files }: ContentFromOtherApp) {
  const [fonts, others] = [files.filter(isFont), files.filter((file) => !isFont(file))]
  const isEntry = text !== '' || others.length > 0
  const info = container.notifier(diaryEditInfoProvider)
  // Must run before the first `await`. Otherwise an entry that the user has just tapped would open in the editor, and then be
  // replaced by the new one.
  if (isEntry) info.create({ text })
  const medias = await mediasOf(others)
  const names = await FontHelper.addFonts(fonts)
  if (names.length > 0) container.notifier(vomoFontConfigProvider).addFont(names.map(FontInfo.ofFile))
  if (isEntry) {
    info.keepForNextPage()
    container.notifier(editMediasProvider).addMedias(medias)
  }
  // Tells the core to forget the shared content, because the new entry is already kept for the next page. If this page ends
  // early, the next one continues with that entry, and would otherwise add the content a second time.
  await retryCall(() => core.session.forgetShared(id))
  if (!isEntry) return { diary: null, names }
  await info.leave()
  return { diary: container.read(diaryEditInfoProvider), names }
}

async function mediasOf(files: readonly ChosenFile[]) {
  const described = files.map(async (file) => {
    const { path, name } = file
    return { ...file, ...(await readDurationAndThumbnail(pathToMediaType(path), mediaUrls.url(path), name)) }
  })
  return markAsStillPhotos(await core.media.describe(await Promise.all(described)))
}
