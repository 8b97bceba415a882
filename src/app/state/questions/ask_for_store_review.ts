/*
 * Builds the review question and leaves it to askOccasionally to decide whether it is due. The
 * time that comes back is stored in the diary config, where the next call reads it.
 */
import { core } from '#app/bridge/core.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { Ref } from '#app/providers/provider_build.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { publisherDetails } from '#common/texts/publisher_details.ts'
import { S } from '#common/texts/s.ts'
import { askOccasionally } from './ask_occasionally.ts'

/** Asks for a review in the app store from time to time. Returns whether it has asked. */
export async function askForStoreReview(ref: Pick<Ref, 'read' | 'notifier'>): Promise<boolean> {
  if (publisherDetails.reviewPage === '') return false
  const result = await askOccasionally({
    title: S.reviewRequest,
    content: S.reviewRequestContent,
    confirm: S.goToReview,
    lastAsked: ref.read(diaryConfigStateProvider).lastRequestReviewTime,
    daysBetween: 10,
    count: async () => (await core.diaryPieceDao.queryStatisticalBasic()).diaryCount,
  })
  if (!result) return false
  // Stored whatever the answer was, or the question would return after the next entry.
  ref.notifier(diaryConfigStateProvider).change('lastRequestReviewTime', result.lastAsked)
  if (result.agrees) NavigationHelper.goReview()
  // Also true after a refusal, which keeps askAfterWriting from asking a second question.
  return true
}
