import { createHash } from 'node:crypto'
import { mkdir } from 'node:fs/promises'
import { extname, join } from 'node:path'
import pLimit from 'p-limit'
import { aMinute } from '#common/time/durations.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { hasContent } from '#core/files/has_content.ts'
import { readFirstBytes } from '#core/sync/http/read_first_bytes.ts'

/** Some websites send pictures only to browsers. */
const headers = { Accept: 'image/avif,image/webp,image/*,*/*;q=0.8', 'User-Agent': 'Mozilla/5.0' }
/** Time in ms within which a website must respond, and then send the picture. */
const timeout = aMinute
const maxSize = 50_000_000

/**
 * Limits how many pictures are received at the same time, because each can need 50 MB of memory. Websites that don't respond
 * don't count, so they delay no other pictures.
 */
const limitReceived = pLimit(8)

/** Downloads a picture. Throws if it can't be loaded completely. */
export async function fetchPicture(link: string): Promise<Buffer> {
  const controller = new AbortController()
  const abortIfSlow = async <Result>(work: Promise<Result>) => {
    const timer = setTimeout(() => controller.abort(new Error('The site is too slow')), timeout)
    return work.finally(() => clearTimeout(timer))
  }
  try {
    const { status, body } = await abortIfSlow(fetch(link, { headers, signal: controller.signal }))
    if (status !== 200) throw new Error(`The site responds with status ${status}`)
    const { bytes, isComplete } = await limitReceived(() => abortIfSlow(readFirstBytes(maxSize, body)))
    if (!isComplete) throw new Error('This picture is too large')
    return bytes
  } finally {
    controller.abort() // closes the connection if the response wasn't read
  }
}

/** Returns the file name under which a web picture is stored. */
export function fileNameOfWebPicture(link: string): string {
  const [suffix = '.jpg'] = /^\.\w{1,5}$/.exec(extname(new URL(link).pathname)) ?? []
  return `${createHash('sha256').update(link).digest('hex').slice(0, 32)}${suffix}`
}

/** Downloads a web picture into a folder, unless it is already there. Returns its path. */
export async function downloadPictureToFolder(link: string, folder: string): Promise<string> {
  const path = join(folder, fileNameOfWebPicture(link))
  if (await hasContent(path)) return path
  const picture = await fetchPicture(link)
  await mkdir(folder, { recursive: true })
  return writeAtomically(path, picture)
}
