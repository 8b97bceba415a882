import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/mood_image_paths.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { MoodImageHelper } from './mood_picture_copies.ts'

test('copies missing mood pictures, and replaces no existing ones', async () => {
  const home = await testFolder()
  const paths = [...Object.values(VomoEmoji), ...Object.values(VomoMapleEmoji)]
  await mkdir(join(home, 'page/assets/images'), { recursive: true })
  for (const path of paths) await writeFile(join(home, 'page', path), path)

  const moods = new MoodImageHelper(join(home, 'image'))
  await moods.initializeMoodImages(join(home, 'page'))
  expect(await readdir(moods.moodImagesDir)).toHaveLength(80)

  await writeFile(join(moods.moodImagesDir, 'g_smile.png'), 'my own')
  await rm(join(moods.moodImagesDir, 'g_sad.png'))
  await rm(join(home, 'page', VomoEmoji.angry))
  await rm(join(moods.moodImagesDir, 'g_angry.png'))
  await moods.initializeMoodImages(join(home, 'page'))
  expect(await readFile(join(moods.moodImagesDir, 'g_smile.png'), 'utf8')).toBe('my own')
  expect(await readdir(moods.moodImagesDir)).toHaveLength(79)
})
