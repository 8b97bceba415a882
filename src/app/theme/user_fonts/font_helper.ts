import { core } from '#app/bridge/core.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import { FontInfo } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'

/** Names of the font files in use, by font family. */
const fileNames = new Map<string, string>()

export const FontHelper = {
  isFontLoaded: (family: string): boolean => fileNames.has(family),

  /** Returns the URL of each loaded font file by font family, for pictures that must contain their fonts. */
  async addresses(): Promise<Record<string, string>> {
    const files = [...fileNames].map(async ([family, fileName]) => {
      const path = await core.fonts.find(fileName)
      return path === null ? [] : [[family, mediaUrls.url(path)] as const]
    })
    return Object.fromEntries((await Promise.all(files)).flat())
  },

  /** Loads a stored font file. Returns false if it is missing or isn't a font. */
  async loadFont(fileName: string): Promise<boolean> {
    const path = await core.fonts.find(fileName)
    if (path === null) return reportFailure(`${S.fileNotFound} ${fileName}`)
    if (FontHelper.isFontLoaded(familyOf(fileName))) return true
    const face = await loadFontFace(path)
    if (face) registerFont(face, fileName)
    return face !== null
  },

  /**
   * Stores font files that the user has picked, and returns their names. Files that can't be used are skipped before they can
   * replace a good one, and a toast message names them.
   */
  async addFonts(picked: readonly Pick<ChosenFile, 'path' | 'name'>[]): Promise<string[]> {
    const names: string[] = []
    const refused: string[] = []
    for (const { path, name: fileName } of picked) {
      const face = await loadFontFace(path)
      if (!face) {
        refused.push(fileName)
        continue
      }
      const name = await core.fonts.add(path)
      registerFont(face, name)
      names.push(name)
    }
    if (refused.length > 0) ToastHelper.showToast(S.fontsNotUsable(refused.join(', ')))
    return names
  },
}

const familyOf = (fileName: string) => FontInfo.ofFile(fileName).fontFamily

/** Loads a font file. Returns null if that fails, for example because the file isn't a font. */
async function loadFontFace(path: string): Promise<FontFace | null> {
  try {
    return await new FontFace('?', `url("${mediaUrls.url(path)}")`).load()
  } catch (error) {
    reportFailure(String(error))
    return null
  }
}

function registerFont(face: FontFace, fileName: string): void {
  const family = familyOf(fileName)
  // If another font file with the same family name is already loaded, the new one is only used after the next start of the app.
  if (!fileNames.has(family)) {
    face.family = family
    document.fonts.add(face)
  }
  fileNames.set(family, fileName)
}

function reportFailure(reason: string): false {
  BugHelper.report(new AppException(S.loadFailedWithError(reason)))
  return false
}
