import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { media } from '#app/bridge/media.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { AppException } from '#common/errors/app_exception.ts'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import { FontInfo } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'

/** The families that texts can be drawn with, and the names of their files. */
const loaded = new Map<string, string>()

export const FontHelper = {
  isFontLoaded: (family: string): boolean => loaded.has(family),

  /** Where the files of these families lie, for a picture that has to bring its letters along. */
  async addresses(): Promise<Record<string, string>> {
    const files = [...loaded].map(async ([family, fileName]) => {
      const path = await core.fonts.find(fileName)
      return path === null ? [] : [[family, media.url(path)] as const]
    })
    return Object.fromEntries((await Promise.all(files)).flat())
  },

  /** Lets texts be drawn with a font file that the diary keeps. False when that can't be done. */
  async loadFont(fileName: string): Promise<boolean> {
    const path = await core.fonts.find(fileName)
    if (path === null) return fail(`${S.fileNotFound} ${fileName}`)
    if (FontHelper.isFontLoaded(familyOf(fileName))) return true
    const face = await open(path)
    if (face) drawWith(face, fileName)
    return face !== null
  },

  /**
   * Keeps picked font files and answers their names. A file that can't be used is left out, before it can take the
   * place of a good one, and the person is told.
   */
  async addFonts(picked: readonly Pick<ChosenFile, 'path' | 'name'>[]): Promise<string[]> {
    const names: string[] = []
    const refused: string[] = []
    for (const { path, name: fileName } of picked) {
      const face = await open(path)
      if (!face) {
        refused.push(fileName)
        continue
      }
      const name = await core.fonts.add(path)
      drawWith(face, name)
      names.push(name)
    }
    if (refused.length > 0) ToastHelper.showToast(S.fontsNotUsable(refused.join(', ')))
    return names
  },
}

const familyOf = (fileName: string) => FontInfo.ofFile(fileName).fontFamily

/** The letters of a file; null when there are none. */
async function open(path: string): Promise<FontFace | null> {
  try {
    return await new FontFace('?', `url("${media.url(path)}")`).load()
  } catch (error) {
    fail(String(error))
    return null
  }
}

function drawWith(face: FontFace, fileName: string): void {
  const family = familyOf(fileName)
  // The letters of a family stay the same until the next start, also when another file takes its name.
  if (!loaded.has(family)) {
    face.family = family
    document.fonts.add(face)
  }
  loaded.set(family, fileName)
}

function fail(reason: string): false {
  BugHelper.report(new AppException(S.loadFailedWithError(reason)))
  return false
}
