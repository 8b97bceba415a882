import { createHash } from 'node:crypto'
import { mkdir } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { aMinute } from '#common/time/durations.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { hasContent } from '#core/files/has_content.ts'
import { fetchWebPage, type WebPageResponse } from './fetch_web_page.ts'

/** Some websites send pictures only to browsers. */
const headers = { Accept: 'image/avif,image/webp,image/*,*/*;q=0.8', 'User-Agent': 'Mozilla/5.0' }
const timeout = aMinute
const maxSize = 50_000_000

/** Downloads a picture. Throws if it can't be loaded completely. */
export async function fetchPicture(link: string): Promise<WebPageResponse> {
  const answer = await fetchWebPage(link, { headers, timeout, maxLength: maxSize })
  if (answer.status !== 200) throw new Error(`The site responds with status ${answer.status}`)
  if (!answer.isComplete) throw new Error('This picture is too large')
  return answer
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
  const { bytes } = await fetchPicture(link)
  await mkdir(folder, { recursive: true })
  return writeAtomically(path, bytes)
}
