import { ForNextPage } from '#app/bridge/for_next_page.ts'
import { chosenHere } from '#app/device/arriving.ts'
import { onFirstPage } from '#app/layers/on_first_page.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'

/** A page was closed over photos that somebody had only just chosen. It is said until they have read it, once for all. */
export function tellOfLostChoice(): Promise<void> {
  let telling: Promise<boolean> | undefined
  return ForNextPage.whenLeft(chosenHere, () => {
    telling ??= onFirstPage(tell).finally(() => {
      telling = undefined
    })
    return telling
  })
}

async function tell(): Promise<boolean> {
  await NavigationHelper.showGotWarn({ content: S.choiceLost })
  return true
}
