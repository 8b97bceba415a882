import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { extname } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { AppException } from '#common/errors/app_exception.ts'

/** What systems show. They run many other kinds instead, and new ones come with each version. */
const shownKinds = [
  'jpe?g|png|gif|webp|avif|heic|heif|bmp|tiff?|svg|ico|dng|raw|cr[23]|nef|arw|psd',
  'mp3|m4a|aac|wav|flac|og[ag]|opus|amr|wma|aiff?|midi?',
  'mp4|m4v|mov|avi|mkv|webm|3gp|wmv|flv|mpe?g',
  'txt|md|markdown|log|csv|tsv|json|xml|ya?ml|rtf|tex|s?html?|xhtml|srt|lrc',
  'pdf|docx?|xlsx?|pptx?|ppsx?|od[tsp]|pages|numbers|key|wps|et|dps|ofd|epub|mobi|azw3?|fb2|djvu|xmind|vsdx?',
  'zip|rar|7z|tar|t?gz|bz2|xz|ics|vcf|eml|gpx|km[lz]|ttf|otf|woff2?',
]
const isShown = new RegExp(`\\.(${shownKinds.join('|')})$`, 'i')

export const FileOpenHelper = {
  /** Opens a file of an entry. It may come from anywhere, so what could be a program stays closed. */
  async openAttachment(path: string): Promise<void> {
    if (!isShown.test(path)) throw new AppException(`This may be a program: ${extname(path)}`)
    await FileOpenHelper.openFile(path)
  },

  /** Opens a file or a web address with the program that the system has for it. */
  async openFile(target: string): Promise<void> {
    const [command, ...args] = openers[process.platform] ?? ['xdg-open']
    const opener = spawn(command, [...args, target], { stdio: 'ignore', detached: true })
    opener.unref()
    // Some openers stay for as long as the program that they have started.
    const started = setTimeout(3000, [0], { ref: false })
    const [code] = await Promise.race([once(opener, 'exit'), started])
    if (code !== 0)
      throw new AppException(`The system found no program for this kind of file: ${extname(target)}`)
  },
}

/** None of them is a shell, so a name can hold whatever it likes. */
const openers: Partial<Record<NodeJS.Platform, readonly [string, ...string[]]>> = {
  darwin: ['open'],
  win32: ['rundll32', 'url.dll,FileProtocolHandler'],
}
