import { AppException } from '#common/errors/app_exception.ts'
import { sleep } from '#common/time/sleep.ts'

/** A picture that has not come by then is not just late. */
const longest = 60_000

/** What still loads says so by `aria-busy`. A picture that can't come says that in its place, and is shared like this. */
export async function untilImagesLoaded(view: HTMLElement): Promise<void> {
  for (let waited = 0; view.querySelector('[aria-busy="true"]'); waited += 50) {
    if (waited > longest) throw new AppException('A picture has not come', 'errorTooSlow')
    await sleep(50)
  }
}
