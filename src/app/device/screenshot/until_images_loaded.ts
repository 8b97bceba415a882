import { AppException } from '#common/errors/error_with_reason.ts'
import { sleep } from '#common/time/sleep.ts'

/** Longest wait for pictures in ms. A picture that hasn't loaded by then won't arrive any more. */
const maxWait = 60_000

/**
 * Waits until nothing has `aria-busy` any more. A picture that can't be loaded shows a message in its place, which is then part
 * of the shared picture.
 */
export async function untilImagesLoaded(view: HTMLElement): Promise<void> {
  for (let waited = 0; view.querySelector('[aria-busy="true"]'); waited += 50) {
    if (waited > maxWait) throw new AppException('A picture has not come', 'errorTooSlow')
    await sleep(50)
  }
}
