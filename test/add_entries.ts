import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { connectToCore } from './connect_to_core.ts'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import type { RunningDiary } from './running_diary.ts'

export interface NewEntry extends Partial<Omit<Diary, 'event' | 'medias'>> {
  readonly id: string
  readonly words: string
  /** Photos of the entry: for each a colour, or the URL of a photo on the web. */
  readonly photos?: readonly string[]
}

/** Adds entries to the diary. A page that is open already loses its connection and must be reloaded. */
export async function addEntries(diary: RunningDiary, entries: readonly NewEntry[]): Promise<void> {
  const { core, socket } = await connectToCore(diary)
  const images = join(diary.home, 'documents/image')
  await mkdir(images, { recursive: true })
  const [any] = await core.diaryPieceDao.getDiaries()
  for (const { words, photos = [], ...values } of entries) {
    const medias = photos.map((photo, position) => {
      const name = photo.startsWith('http') ? photo : `${values.id}${position}.jpg`
      return DiaryMedia.of({ name, path: name, mediaType: 'image', position })
    })
    for (const [index, colour] of photos.entries())
      if (colour.startsWith('#'))
        await writeFile(
          join(images, medias[index]?.path ?? ''),
          (await createSolidColourPhoto(colour)).buffer,
        )
    const event = JSON.stringify([{ insert: `${words}\n` }])
    await core.diaryPieceDao.saveDiary(
      { ...(any as Diary), mood: '', location: '', ...values, event, medias },
      null,
    )
  }
  socket.close()
}
