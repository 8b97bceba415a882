import { connectionState, untilConnected } from '#app/bridge/connection.ts'
import { media } from '#app/bridge/media.ts'
import { AppException } from '#common/errors/app_exception.ts'
import { reasonOf } from '#common/errors/error_reason.ts'
import type { ChosenFile } from '#common/files/chosen_file.ts'

interface Options {
  readonly signal?: AbortSignal
  /** Hears how much of all the files has gone over, from 0 to 1. */
  readonly onProgress?: (share: number) => void
  /** Hears of each file that is there, in whatever order. */
  readonly onArrived?: (file: ChosenFile, index: number) => void
}

/** Takes one file to the core and answers the path that it has there. */
export type Carry = (file: File, signal: AbortSignal, onSent: (bytes: number) => void) => Promise<string>

const atOnce = 3
/** The line tells of a core that has ended a little later than the file does. */
const newsOfTheEnd = 200

/** Takes files to the core, several at a time; the answer keeps their order. One failure ends them all. */
export async function uploadFiles(
  files: readonly File[],
  { signal, onProgress, onArrived }: Options = {},
  carry: Carry = sendFile,
): Promise<ChosenFile[]> {
  const failure = new AbortController()
  const stop = signal ? AbortSignal.any([signal, failure.signal]) : failure.signal
  const total = Math.max(
    1,
    files.reduce((sum, file) => sum + file.size, 0),
  )
  const sent = files.map(() => 0)
  const picked: ChosenFile[] = []
  const waiting = files.entries()
  const lane = async () => {
    for (const [index, file] of waiting) {
      const path = await carryAcross(carry, file, stop, (bytes) => {
        sent[index] = bytes
        onProgress?.(sent.reduce((sum, part) => sum + part, 0) / total)
      })
      const { name, size, lastModified } = file
      const arrived = { path, name, size, lastModified }
      picked[index] = arrived
      onArrived?.(arrived, index)
    }
  }
  try {
    await Promise.all(Array.from({ length: atOnce }, lane))
  } catch (error) {
    failure.abort()
    throw error
  }
  return picked
}

/** When the core ends under a file, the next core gets it from its beginning. */
async function carryAcross(carry: Carry, ...[file, signal, onSent]: Parameters<Carry>): Promise<string> {
  for (;;) {
    try {
      return await carry(file, signal, onSent)
    } catch (error) {
      if (reasonOf(error) !== 'errorStopped') throw error
      const cancelled = new Promise<never>((_, reject) => {
        signal.addEventListener('abort', () => reject(signal.reason), { once: true })
      })
      await Promise.race([untilConnected(), cancelled])
    }
  }
}

/** The older way of sending, because only it tells how far it is. */
function sendFile(file: File, signal: AbortSignal, onSent: (bytes: number) => void): Promise<string> {
  return new Promise((resolve, reject) => {
    signal.throwIfAborted()
    const request = new XMLHttpRequest()
    request.open('POST', media.uploadUrl(file.name))
    request.responseType = 'json'
    request.upload.addEventListener('progress', ({ loaded }) => onSent(loaded))
    request.addEventListener('load', () => {
      const { path, size, error, reason } = request.response ?? {}
      if (request.status < 400) {
        // Another program has written into it since it was chosen: half a photo is none.
        if (size === file.size) resolve(path)
        else reject(new AppException('A file has changed on its way', 'errorFileMissing'))
      }
      // The next core is there already, and the line hasn't brought its key yet.
      else if (request.status === 401) {
        setTimeout(() => reject(new AppException('Another core has started', 'errorStopped')), newsOfTheEnd)
      } else reject(new AppException(error || request.statusText, reason))
    })
    request.addEventListener('error', () => {
      // With the diary running, it is the file that can't be read: it was moved, or lies in a cloud out of reach.
      const tell = () => {
        const isOpen = connectionState.value === 'open'
        reject(new AppException('A file did not arrive', isOpen ? 'errorFileMissing' : 'errorStopped'))
      }
      setTimeout(tell, newsOfTheEnd)
    })
    request.addEventListener('abort', () => reject(signal.reason))
    signal.addEventListener('abort', () => request.abort(), { once: true })
    request.send(file)
  })
}
