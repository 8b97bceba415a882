import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { extname } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { AppException } from '#common/errors/error_with_reason.ts'

/**
 * Extensions of files that the system only displays when they are opened. Files of many other types are executed, and each
 * system version adds new ones.
 */
const displayedTypes = [
  'jpe?g|png|gif|webp|avif|heic|heif|bmp|tiff?|svg|ico|dng|raw|cr[23]|nef|arw|psd',
  'mp3|m4a|aac|wav|flac|og[ag]|opus|amr|wma|aiff?|midi?',
  'mp4|m4v|mov|avi|mkv|webm|3gp|wmv|flv|mpe?g',
  'txt|md|markdown|log|csv|tsv|json|xml|ya?ml|rtf|tex|s?html?|xhtml|srt|lrc',
  'pdf|docx?|xlsx?|pptx?|ppsx?|od[tsp]|pages|numbers|key|wps|et|dps|ofd|epub|mobi|azw3?|fb2|djvu|xmind|vsdx?',
  'zip|rar|7z|tar|t?gz|bz2|xz|ics|vcf|eml|gpx|km[lz]|ttf|otf|woff2?',
]
const isDisplayed = new RegExp(`\\.(${displayedTypes.join('|')})$`, 'i')

export const FileOpenHelper = {
  /**
   * Opens a file of an entry with the system's default program. Refuses types that the system might execute, because the file
   * may come from an unknown source.
   */
  async openAttachment(path: string): Promise<void> {
    if (!isDisplayed.test(path))
      throw new AppException(`Files of this type may be programs: ${extname(path)}`)
    await FileOpenHelper.openFile(path)
  },

  /** Opens a file or a web address with the system's default program. */
  async openFile(target: string): Promise<void> {
    const [command, ...args] = openers[process.platform] ?? ['xdg-open']
    const opener = spawn(command, [...args, target], { stdio: 'ignore', detached: true })
    opener.unref()
    // Some systems' commands for opening a file run until the started program ends. So a command that still runs after three
    // seconds counts as a success.
    const started = setTimeout(3000, [0], { ref: false })
    const [code] = await Promise.race([once(opener, 'exit'), started])
    if (code !== 0)
      throw new AppException(`The system found no program for this kind of file: ${extname(target)}`)
  },
}

/**
 * Commands that open a file with the system's default program. None of them is a shell, so special characters in a file name
 * are harmless.
 */
const openers: Partial<Record<NodeJS.Platform, readonly [string, ...string[]]>> = {
  darwin: ['open'],
  win32: ['rundll32', 'url.dll,FileProtocolHandler'],
}
