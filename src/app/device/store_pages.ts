import { buildSettings } from '#common/texts/build_settings.ts'
import { openInBrowser } from './external_link.ts'

/** Android hands a link of its own to whichever store the phone has. */
const open = (page: string, onAndroid: string) =>
  openInBrowser(navigator.userAgent.includes('Android') ? onAndroid : page)

/** Where people rate the diary. */
export const openReviewPage = (): void => open(buildSettings.reviewPage, buildSettings.reviewPageOnAndroid)

/** Where people get its newest release. */
export const openAppStorePage = (): void => open(buildSettings.marketPage, buildSettings.marketPageOnAndroid)
