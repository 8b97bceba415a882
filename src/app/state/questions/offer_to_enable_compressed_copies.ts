/*
 * Offers compressed copies only while they are turned off, and leaves the timing to
 * askOccasionally. If the user agrees, it turns the setting on and then creates the copies.
 */
import { core } from '#app/bridge/core.ts'
import type { Ref } from '#app/providers/provider_build.ts'
import { createAllCompressedCopies } from '#app/state/media/create_all_compressed_copies.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { S } from '#common/texts/s.ts'
import { askOccasionally } from './ask_occasionally.ts'

/** Asks from time to time whether to turn compressed copies of pictures on again. */
export async function offerToEnableCompressedCopies(ref: Pick<Ref, 'read' | 'notifier'>): Promise<void> {
  const { useCompressImage, lastRequestUseCompressImageTime } = ref.read(diaryConfigStateProvider)
  if (useCompressImage) return
  const answer = await askOccasionally({
    title: S.optimizationHint,
    content: S.speedUpImageLoading,
    confirm: S.enable,
    lastAsked: lastRequestUseCompressImageTime,
    daysBetween: 5,
    count: async () => (await core.diaryMediaDao.getAllExistMedias()).length,
  })
  if (!answer) return
  const config = ref.notifier(diaryConfigStateProvider)
  // Stored before the answer is looked at, so a refusal also starts the wait of five days.
  config.change('lastRequestUseCompressImageTime', answer.lastAsked)
  if (!answer.agrees) return
  // Changes this field in the current config, not in the one read before the question, which may
  // be outdated by now.
  config.change('useCompressImage', true)
  await createAllCompressedCopies()
}
