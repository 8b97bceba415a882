/*
 * Follows the counter of one NewFileNames through three names while the clock stands still, so the
 * numbers differ by the counter alone. The calls depend on their order, because both kinds of name
 * share that counter.
 */
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterEach, expect, test, vi } from 'vitest'
import { aDay } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { DataFolders } from './data_folders.ts'
import { NewFileNames } from './new_file_names.ts'
import { testFolder } from './test_folder.ts'

afterEach(() => void vi.useRealTimers())

test('names new files by device and time, and never like an existing one', async () => {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: home })
  const names = locator.get(NewFileNames)
  locator.get(ThisDeviceFacts).deviceModel = 'Pixel 7'
  vi.useFakeTimers({ now: new Date('2024-03-05T09:07:02+08:00') })
  const start = Date.now()

  expect(names.generateMediaFileName(start as Instant, '.jpg')).toBe(`2024_3_5_Pixel7_${start + 1}.jpg`)
  // Takes the name that counter 2 would give, so the next call has to skip to 3.
  await writeFile(
    join(locator.get(DataFolders).imageFolder, `2024_3_4_Pixel7_${start + 2}.jpg`),
    'from before the restart',
  )
  const yesterday = (start - aDay) as Instant
  expect(names.generateMediaFileName(yesterday, '.jpg')).toBe(`2024_3_4_Pixel7_${start + 3}.jpg`)
  // The last 4 is the counter, not part of the time.
  expect(names.getFileName()).toBe('Pixel7_2024_3_5_9_7_2_4.wav')
})
