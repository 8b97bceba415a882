import { createHash } from 'node:crypto'
import { mkdir } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { aMinute } from '#common/time/durations.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { hasContent } from '#core/files/has_content.ts'
import { fetchWebPage, type WebPageResponse } from './fetch_web_page.ts'

const timeout = aMinute
const maxSize = 50_000_000

/** Downloads a picture. Throws if it can't be loaded completely. */
export async function fetchPicture(link: string): Promise<WebPageResponse> {
  const answer = await fetchWebPage(link, { headers: {}, timeout, maxLength: maxSize })
  if (answer.status !== 200) throw new Error(`The site responds with status ${answer.status}`)
  if (!answer.isComplete) throw new Error('This picture is too large')
  return answer
}

/** Creates and returns the folder for web pictures that the app shows repeatedly. */
export async function createWebPictureFolder(cacheRoot: string): Promise<string> {
  const folder = join(cacheRoot, 'web')
  await mkdir(folder, { recursive: true })
  return folder
}

/** Downloads a web picture into a folder, unless it is already there. Returns its path. */
export async function downloadPictureToFolder(link: string, folder: string): Promise<string> {
  const [suffix = '.jpg'] = /^\.\w{1,5}$/.exec(extname(new URL(link).pathname)) ?? []
  const path = join(folder, `${createHash('sha256').update(link).digest('hex').slice(0, 32)}${suffix}`)
  if (!(await hasContent(path))) await writeAtomically(path, (await fetchPicture(link)).bytes)
  return path
}
