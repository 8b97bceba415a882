import { ForNextPage } from '#app/bridge/for_next_page.ts'
import { chosenHere } from '#app/device/arriving.ts'
import { untilFirstPage } from '#app/layers/until_first_page.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'

/** A page was closed over photos that somebody had only just chosen. It is said until they have read it. */
export const tellOfLostChoice = (): Promise<void> =>
  ForNextPage.whenLeft(chosenHere, async () => {
    await untilFirstPage()
    await NavigationHelper.showGotWarn({ content: S.choiceLost })
    return true
  })
