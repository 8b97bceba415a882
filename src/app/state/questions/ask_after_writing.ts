import { layers } from '#app/layers/layers.ts'
import type { Ref } from '#app/providers/provider_build.ts'
import { sleep } from '#common/time/sleep.ts'
import { askForStoreReview } from './ask_for_store_review.ts'
import { offerToEnableCompressedCopies } from './offer_to_enable_compressed_copies.ts'
import { remindToSetUpSync } from './remind_to_set_up_sync.ts'

const questionDelay = 1500

/** Called when the user has finished writing and sees the list again. Asks one of the occasional questions, if one is due. */
export async function askAfterWriting(ref: Pick<Ref, 'read' | 'notifier'>): Promise<void> {
  await sleep(questionDelay)
  // Asks nothing if the user has opened another page meanwhile, because they are busy.
  if (layers.canPop || (await remindToSetUpSync(ref))) return
  if (!(await askForStoreReview(ref))) await offerToEnableCompressedCopies(ref)
}
