import { publisherDetails } from '#common/texts/publisher_details.ts'
import { openInBrowser } from './external_link.ts'

/** On Android a special link opens whichever app store the phone has. */
const openStorePage = (page: string, onAndroid: string) =>
  openInBrowser(navigator.userAgent.includes('Android') ? onAndroid : page)

/** Opens the page where users can rate the app. */
export const openReviewPage = (): void =>
  openStorePage(publisherDetails.reviewPage, publisherDetails.reviewPageOnAndroid)

/** Opens the page with the newest release of the app. */
export const openAppStorePage = (): void =>
  openStorePage(publisherDetails.marketPage, publisherDetails.marketPageOnAndroid)
