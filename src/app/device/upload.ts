import { connectionState, untilConnected } from '#app/bridge/connection.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { classifyError } from '#common/errors/error_reason.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import type { ChosenFile } from '#common/files/chosen_file.ts'

interface Options {
  readonly signal?: AbortSignal
  /** Called with the progress of all files together, from 0 to 1. */
  readonly onProgress?: (share: number) => void
  /** Called as soon as a file is uploaded. The files can arrive in any order. */
  readonly onArrived?: (file: ChosenFile, index: number) => void
}

/** Uploads one file to the core and returns its path there. */
export type UploadFile = (file: File, signal: AbortSignal, onSent: (bytes: number) => void) => Promise<string>

const maxParallelUploads = 3
/** Wait in ms after a failed upload. If the core has ended, the connection notices it a little later than the upload. */
const connectionNoticeTime = 200

/** Uploads files to the core, several at a time. The result has the same order. If one fails, the others are cancelled. */
export async function uploadFiles(
  files: readonly File[],
  { signal, onProgress, onArrived }: Options = {},
  uploadFile: UploadFile = sendFile,
): Promise<ChosenFile[]> {
  const end = new AbortController()
  const abortSignal = signal ? AbortSignal.any([signal, end.signal]) : end.signal
  const total = Math.max(
    1,
    files.reduce((sum, file) => sum + file.size, 0),
  )
  const sent = files.map(() => 0)
  const results: ChosenFile[] = []
  const queue = files.entries()
  const uploadNext = async () => {
    for (const [index, file] of queue) {
      const path = await uploadWithRetry(uploadFile, file, abortSignal, (bytes) => {
        sent[index] = bytes
        onProgress?.(sent.reduce((sum, part) => sum + part, 0) / total)
      })
      const { name, size, lastModified } = file
      const uploaded = { path, name, size, lastModified }
      results[index] = uploaded
      onArrived?.(uploaded, index)
    }
  }
  try {
    await Promise.all(Array.from({ length: maxParallelUploads }, uploadNext))
  } finally {
    // Must also run after a success: until the combined signal is aborted, the browser keeps its listeners with all requests
    // and files.
    end.abort()
  }
  return results
}

/** If the core ends during an upload, the file is sent again from the start to the next core. */
async function uploadWithRetry(
  uploadFile: UploadFile,
  ...[file, signal, onSent]: Parameters<UploadFile>
): Promise<string> {
  for (;;) {
    try {
      return await uploadFile(file, signal, onSent)
    } catch (error) {
      if (classifyError(error) !== 'errorStopped') throw error
      const cancelled = new Promise<never>((_, reject) => {
        signal.addEventListener('abort', () => reject(signal.reason), { once: true })
      })
      await Promise.race([untilConnected(), cancelled])
    }
  }
}

/** Uses `XMLHttpRequest`, because `fetch` doesn't report the progress of an upload. */
function sendFile(file: File, signal: AbortSignal, onSent: (bytes: number) => void): Promise<string> {
  return new Promise((resolve, reject) => {
    signal.throwIfAborted()
    const request = new XMLHttpRequest()
    request.open('POST', mediaUrls.uploadUrl(file.name))
    request.responseType = 'json'
    request.upload.addEventListener('progress', ({ loaded }) => onSent(loaded))
    request.addEventListener('load', () => {
      const { path, size, error, reason } = request.response ?? {}
      if (request.status < 400) {
        // Another program has changed the file since it was chosen. An incomplete photo must not be added.
        if (size === file.size) resolve(path)
        else reject(new AppException('A file has changed on its way', 'errorFileMissing'))
      }
      // The core refuses an old token. A new core is already running, but the connection hasn't received its token yet.
      else if (request.status === 401) {
        setTimeout(
          () => reject(new AppException('Another core has started', 'errorStopped')),
          connectionNoticeTime,
        )
      } else reject(new AppException(error || request.statusText, reason))
    })
    request.addEventListener('error', () => {
      // If the core is still connected, the browser couldn't read the file itself: it was moved, or it is in a cloud that can't
      // be reached.
      const rejectWithReason = () => {
        const isOpen = connectionState.value === 'open'
        reject(new AppException('A file did not arrive', isOpen ? 'errorFileMissing' : 'errorStopped'))
      }
      setTimeout(rejectWithReason, connectionNoticeTime)
    })
    request.addEventListener('abort', () => reject(signal.reason))
    signal.addEventListener('abort', () => request.abort(), { once: true })
    request.send(file)
  })
}
