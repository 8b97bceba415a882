import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { extname } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { AppException } from '#common/errors/app_exception.ts'

/** What the system would run instead of showing it. */
const programs =
  /\.(exe|com|bat|cmd|msix?|scr|pif|cpl|hta|jse?|vb[es]?|ws[fh]|ps1|reg|lnk|jar|sh|run|desktop|appimage|app|command|scpt|pkg)$/i

export const FileOpenHelper = {
  /** Opens a file of an entry. It may come from anywhere, so a program stays closed. */
  async openAttachment(path: string): Promise<void> {
    if (programs.test(path)) throw new AppException(`Programs are not opened: ${extname(path)}`)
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
