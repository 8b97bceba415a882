import { buildSettings } from '#common/texts/build_settings.ts'
import { openInBrowser } from './outside_link.ts'

/** Android hands the link to whichever store the phone has. */
export function openReviewPage(): void {
  const isAndroid = navigator.userAgent.includes('Android')
  openInBrowser(isAndroid ? buildSettings.reviewPageOnAndroid : buildSettings.reviewPage)
}
