import { core } from '#app/bridge/core.ts'
import { media } from '#app/bridge/media.ts'
import { untilAnswered } from '#app/bridge/until_answered.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { sleep } from '#common/time/sleep.ts'
import { uploadFiles } from './upload.ts'

/** So far into a photo stands all that it tells of itself: its time, its place, how large it is. */
const headSize = 128 * 1024

/** The photos are painted first. */
const untilSeen = 100

/**
 * Makes media of photos as soon as the core has their beginnings; the files follow by themselves, and `media.whole` waits
 * for them. Nothing where more has to be known first: a film behind the picture, a kind that no browser draws.
 */
export async function photosAtOnce(files: readonly File[]): Promise<DiaryMedia[] | undefined> {
  if (!files.every(({ type }) => type === 'image/jpeg' || type === 'image/png')) return undefined
  const heads = files.map((file) => {
    const { name, type, lastModified } = file
    return new File([file.slice(0, headSize)], name, { type, lastModified })
  })
  const texts = Promise.all(heads.map((head) => head.text()))
  const begun = await uploadFiles(heads)
  if ((await texts).some((text) => /MotionPhoto|MicroVideo/.test(text))) return undefined
  const chosen = begun.map((head, index) => ({ ...head, size: files[index]?.size ?? head.size }))
  const medias = await untilAnswered(() => core.media.describe(chosen))
  if (medias.some(({ extraInfo }) => !extraInfo?.width)) return undefined

  const bring = untilDone(async () => {
    await sleep(untilSeen)
    return uploadFiles(files)
  })
  bring().catch(() => {})
  for (const [index, { path }] of medias.entries()) {
    media.showPicked(path, files[index])
    media.bringLater(path, async () => (await bring())[index]?.path ?? path)
  }
  return medias
}

/** Works once for all that ask; what has failed is tried again by the next. */
function untilDone<Result>(work: () => Promise<Result>): () => Promise<Result> {
  let running: Promise<Result> | undefined
  return () => {
    running ??= work().catch((error) => {
      running = undefined
      throw error
    })
    return running
  }
}
