/*
 * Shows the font list of the font config and closes with the `FontInfo` that the user taps. Adding
 * and deleting go through the config's notifier, and the watched list then redraws the rows. Each
 * row loads its own font file once it is scrolled into view, so a long list opens without loading
 * every file. Closing the sheet does not undo fonts added or deleted in it.
 */
import { PlusIcon } from '@phosphor-icons/react/Plus'
import { ShareNetworkIcon } from '@phosphor-icons/react/ShareNetwork'
import { TrashIcon } from '@phosphor-icons/react/Trash'
import { useEffect, useRef } from 'react'
import { core } from '#app/bridge/core.ts'
import { shareMedia } from '#app/device/share_media.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { deleteOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { fontFamily } from '#app/theme/theme_properties.ts'
import { vomoFontConfigProvider } from '#app/theme/user_fonts/chosen_font.ts'
import { FontHelper } from '#app/theme/user_fonts/font_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { radioAttributes } from '#app/widgets/buttons/radio_attributes.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppBottomPopupTitle } from '#app/widgets/sheets/sheet_title.tsx'
import { FontInfo } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'
import styles from './fonts.module.css'
import { loadFontFromFile } from './pick_and_add_fonts.ts'

/**
 * Counts the whole list, so a font that has no file takes up a place too.
 */
const maxFonts = 88

/**
 * Lists the fonts, each in its own letters, and returns the chosen one. Fonts that are added or deleted here are saved at once.
 */
export function FontSelectorDialog({ chosen }: { readonly chosen: string }) {
  const fonts = useWatch(vomoFontConfigProvider, ({ fontList }) => fontList)
  const own = useNotifier(vomoFontConfigProvider)
  const add = async () => {
    // Checked before the picker opens, so that nobody picks files when the list is already full.
    if (fonts.length >= maxFonts) return ToastHelper.showToast(S.fontLimitReached)
    const names = await loadFontFromFile()
    // The names are empty if nothing was picked or no file could be used, and the config is then
    // left alone.
    if (names.length > 0) own.addFont(names.map(FontInfo.ofFile))
  }
  // The list entry goes before the file, so no row is left pointing to a file that has already
  // been deleted. The success message waits for the result of the deletion.
  const remove = async (font: FontInfo) => {
    if (!(await NavigationHelper.showWarn({ title: S.tip, content: S.deleteFontConfirm }))) return
    own.removeFont(font)
    if (await deleteOrToast(() => core.fonts.remove(font.name))) ToastHelper.showToast(S.deleteSuccess)
  }
  return (
    <div className={styles.selector}>
      <div className={styles.head}>
        <AppBottomPopupTitle title={`${S.selectFont} (${fonts.length})`} />
        <span className={styles.add}>
          <IconButton label={S.add} onTap={() => void add()}>
            <PlusIcon size={22} />
          </IconButton>
        </span>
      </div>
      <p className={styles.caption}>{S.fontMultiSelectTip}</p>
      <div role="radiogroup" aria-label={S.selectFont}>
        {fonts.map((font, index) => (
          <FontRow
            // biome-ignore lint/suspicious/noArrayIndexKey: a font that was added twice is listed twice
            key={`${font.fontFamily} ${index}`}
            font={font}
            isChosen={font.fontFamily === chosen}
            onRemove={() => void remove(font)}
          />
        ))}
      </div>
      <AppSafeBottomSpace />
    </div>
  )
}

/**
 * Asks the core for the file's path first, because a listed font may have no file any more. Null
 * shows a message instead of opening the share sheet.
 */
async function shareFont(name: string): Promise<void> {
  const path = await core.fonts.find(name)
  if (path === null) ToastHelper.showToast(S.errorFileMissing)
  else await shareMedia(path)
}

/**
 * `onRemove` only asks for the removal. The dialog confirms it, changes the list and deletes the
 * file.
 */
interface Props {
  readonly font: FontInfo
  readonly isChosen: boolean
  readonly onRemove: () => void
}

/**
 * The chosen row ignores taps and has no delete button, so the font in use cannot be deleted here.
 * Sharing and deleting are offered just for fonts that come from a file.
 */
function FontRow({ font, isChosen, onRemove }: Props) {
  const { name } = font
  const row = useRef<HTMLDivElement>(null)
  const isFile = FontInfo.isFileFont(font)
  // Font files can be larger than 10 MB, so each is loaded only when its row becomes visible.
  useEffect(() => {
    // A font without a file has nothing to load, so it needs no observer.
    if (!row.current || !isFile) return
    const observer = new IntersectionObserver(([entry]) => {
      // An observer also reports once right after `observe`, even for a row that is out of view.
      // Without this check, every file would load as soon as the sheet opens.
      if (!entry?.isIntersecting) return
      // One sighting is enough. Otherwise scrolling the row out and back in would ask for the font
      // again.
      observer.disconnect()
      void FontHelper.loadFont(name)
    })
    observer.observe(row.current)
    // Covers a row that is removed before it was ever seen. A second `disconnect` does no harm.
    return () => observer.disconnect()
  }, [isFile, name])
  // Line breaks are removed for the title and the labels only: "My\nPen" becomes "MyPen". Loading,
  // sharing and deleting use the unchanged `name`.
  const title = FontInfo.title(name.replace(/[\r\n]/g, ''))
  return (
    <div ref={row} className={styles.font} style={{ fontFamily: fontFamily(font.fontFamily) }}>
      <button
        type="button"
        {...radioAttributes(isChosen)}
        aria-label={title}
        onClick={() => !isChosen && NavigationHelper.pop(font)}
      >
        <span className={styles.mark} />
        <span className={styles.names}>
          {S.appName}
          <span className={styles.subtitle}>{title}</span>
        </span>
      </button>
      {isFile && (
        <IconButton label={`${title}, ${S.share}`} onTap={() => void shareFont(name)}>
          <ShareNetworkIcon size={22} />
        </IconButton>
      )}
      {isFile && !isChosen && (
        <IconButton label={`${title}, ${S.delete}`} onTap={onRemove}>
          <TrashIcon size={22} />
        </IconButton>
      )}
    </div>
  )
}
