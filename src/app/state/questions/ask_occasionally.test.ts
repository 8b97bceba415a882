/*
 * Checks when the occasional questions appear and what their answers change, using a real core in
 * the same process and a mocked dialog. The tests move the clock instead of waiting, and openDiary
 * supplies enough entries and pictures to reach the threshold of 20.
 */
import { createElement } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { core } from '#app/bridge/core.ts'
import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { publisherDetails } from '#common/texts/publisher_details.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { askForStoreReview } from './ask_for_store_review.ts'
import { offerToEnableCompressedCopies } from './offer_to_enable_compressed_copies.ts'

const showThreeButtonsWarn = vi.fn<typeof NavigationHelper.showThreeButtonsWarn>()
const goReview = vi.fn<typeof NavigationHelper.goReview>()

beforeEach(() => {
  // Replaces the methods on the shared object, so the code under test calls the mocks too.
  Object.assign(NavigationHelper, { showThreeButtonsWarn, goReview })
})
afterEach(() => {
  vi.resetAllMocks()
  // The clock offset and the review page belong to modules and would otherwise carry over into the
  // next test.
  setClockOffset(0)
  publisherDetails.reviewPage = ''
})

/** Opens a diary with `count` entries and as many pictures, which are all in the first new entry. */
async function openDiary(count: number) {
  const { container } = await startInProcessCore()
  const medias = Array.from({ length: count }, (_, index) =>
    DiaryMedia.of({ name: `${index}`, path: `${index}`, mediaType: 'image' }),
  )
  // A new diary already has entries. The loop below only fills up to the count, and copies the
  // first entry for that.
  const written = await core.diaryPieceDao.getDiaries()
  const { saveDiary } = core.diaryPieceDao
  for (let index = written.length; index < count; index++) {
    const isFirst = index === written.length
    await saveDiary({ ...(written[0] as Diary), id: `${index}`, medias: isFirst ? medias : [] }, null)
  }
  return {
    container,
    config: container.notifier(diaryConfigStateProvider),
    stored: () => container.read(diaryConfigStateProvider),
  }
}

test('asks for a review from 20 entries on and then every ten days, until the user refuses for good', async () => {
  const few = await openDiary(19)
  expect(await askForStoreReview(few.container)).toBe(false)

  const { container } = await openDiary(20)
  // An app that isn't published has no page for reviews, so the user isn't asked for one.
  expect(await askForStoreReview(container)).toBe(false)
  publisherDetails.reviewPage = 'https://www.example.com/review'
  const asked: boolean[] = []
  // Days since the start, and the answer if the dialog appears. Day 9.9 is too early, day 10 is
  // due. Closing the dialog without an answer still stores day 10, so 19.9 is only 9.9 days later
  // and day 20 is due again. The answer warn then rules out even day 1000.
  for (const [days, answer] of [
    [0, 'confirm'],
    [9.9, null],
    [10, null],
    [19.9, null],
    [20, 'warn'],
    [1000, null],
  ] as const) {
    setClockOffset(days * aDay)
    showThreeButtonsWarn.mockResolvedValue(answer)
    asked.push(await askForStoreReview(container))
  }
  expect(asked).toEqual([true, false, true, false, true, false])
  // Of the three times the dialog appeared, only confirm opens the review page.
  expect(goReview).toHaveBeenCalledOnce()
})

test('offers compressed copies only while they are off, and turns them on', async () => {
  const { container, config, stored } = await openDiary(20)
  await offerToEnableCompressedCopies(container)
  // Compressed copies are on by default, so there is nothing to offer.
  expect(showThreeButtonsWarn).not.toHaveBeenCalled()

  config.change('useCompressImage', false)
  showThreeButtonsWarn.mockImplementationOnce(async () => {
    // While the question is open, the editor closes once more, and another page changes a setting.
    expect(await askForStoreReview(container)).toBe(false)
    config.change('showTime', false)
    return 'confirm'
  })
  const before = now()
  await offerToEnableCompressedCopies(container)
  // The change of showTime made during the question must survive, so the answer may not be written
  // over it with an older copy of the config.
  expect(stored()).toMatchObject({ useCompressImage: true, showTime: false, lastRequestReviewTime: 0 })
  expect(stored().lastRequestUseCompressImageTime).toBeGreaterThanOrEqual(before)
})

test("doesn't ask if the user has started to write meanwhile", async () => {
  const { container } = await openDiary(20)
  const asking = askForStoreReview(container)
  const view = { kind: 'page', content: createElement('p'), transition: 'slide' } as const
  void layers.push({ view })
  void layers.push({ view })
  expect(await asking).toBe(false)
  expect(showThreeButtonsWarn).not.toHaveBeenCalled()
  layers.pop()
})
