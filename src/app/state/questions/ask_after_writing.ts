import { layers } from '#app/layers/layers.ts'
import type { Ref } from '#app/providers/build.ts'
import { sleep } from '#common/time/sleep.ts'
import { askForReview } from './ask_for_review.ts'
import { offerCompressedCopies } from './offer_compressed_copies.ts'
import { remindOfSync } from './remind_of_sync.ts'

const lookBeforeQuestion = 1500

/** Somebody has written and looks at the list again: a moment for a question that comes now and then, one at a time. */
export async function askAfterWriting(ref: Pick<Ref, 'read' | 'notifier'>): Promise<void> {
  await sleep(lookBeforeQuestion)
  // Whoever has opened something since is busy.
  if (layers.canPop || (await remindOfSync(ref))) return
  if (!(await askForReview(ref))) await offerCompressedCopies(ref)
}
