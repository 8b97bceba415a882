import { rename } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { core } from '#app/bridge/core.ts'
import { toast } from '#app/layers/toast_helper.ts'
import type { Instant } from '#common/time/instant.ts'
import { AppDb } from '#core/db/app_db.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { pinDiaryListViewModelProvider } from './pin_diary_list_view_model.ts'
import { pinDiaryViewModelProvider } from './pin_diary_view_model.ts'

async function openPins() {
  const { container, ...rest } = await startInProcessCore()
  return {
    ...rest,
    pins: container.notifier(pinDiaryViewModelProvider),
    pinned: () => container.read(pinDiaryViewModelProvider).diaries.map(({ diaryId }) => diaryId),
    list: async () => (await container.ready(pinDiaryListViewModelProvider)).map(({ id }) => id),
  }
}

test('shows pins at once, and allows at most five', async () => {
  const { pins, pinned, settings } = await openPins()
  const both = Promise.all([pins.addDiary('a'), pins.addDiary('b')])
  expect(pinned()).toEqual(['a', 'b'])
  await both
  expect(toast.value.text).toBe('Pinned successfully')

  for (const id of ['c', 'd', 'e', 'f']) await pins.addDiary(id)
  expect(pinned()).toEqual(['a', 'b', 'c', 'd', 'e'])
  expect(toast.value.text).toBe('You can pin up to 5 diaries')
  expect([pins.isPinned('e'), pins.isPinned('f')]).toEqual([true, false])
  await pins.removeDiary('a')
  expect(toast.value.text).toBe('Unpinned successfully')
  expect(settings.record('pin_diary')?.diaries.map(({ diaryId }) => diaryId)).toEqual(['b', 'c', 'd', 'e'])
})

test('lists the latest pin first, and removes pins of deleted entries with the next change', async () => {
  const { pins, pinned, list, locator } = await openPins()
  const [a = '', b = '', c = ''] = (await core.diaryPieceDao.getDiaries()).map(({ id }) => id)
  vi.useFakeTimers({ toFake: ['Date'] })
  try {
    for (const id of [b, c, a]) {
      vi.advanceTimersByTime(1)
      await pins.addDiary(id)
    }
  } finally {
    vi.useRealTimers()
  }
  expect(await list()).toEqual([a, c, b])

  locator.get(AppDb).diaryPieceDao.markDiariesDeleted([c], true, 1 as Instant)
  expect(pinned()).toEqual([b, c, a])
  await pins.removeDiary(b)
  expect(pinned()).toEqual([a])
  expect(await list()).toEqual([a])
})

test("reverts pins that can't be saved, and says so", async () => {
  const { pins, pinned, home } = await openPins()
  await pins.addDiary('a')
  // Makes the settings folder unavailable, as if its disk was removed.
  await rename(join(home, 'support'), join(home, 'away'))
  const adding = Promise.all([pins.addDiary('b'), pins.addDiary('c')])
  expect(pinned()).toEqual(['a', 'b', 'c'])
  await adding
  expect(pinned()).toEqual(['a'])
  expect(toast.value.text).toMatch(/^Save failed: the file is/)
  await rename(join(home, 'away'), join(home, 'support'))
})
