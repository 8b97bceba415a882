import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { neverAskAgainValue } from '#common/records/preferences/never_ask_again_value.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'

interface Question {
  readonly title: string
  readonly content: string
  readonly confirm: string
  /**
   * When the user was last asked this question, in ms since 1970. 0 means never, and `neverAskAgainValue` prevents the question.
   */
  readonly lastAsked: number
  readonly daysBetween: number
  /**
   * Returns the number of things that the question is about, such as pictures. The user is first asked when there are 20 of
   * them.
   */
  readonly count: () => Promise<number>
}

interface Answer {
  readonly agrees: boolean
  /** New value for `lastAsked`, which the caller must store. */
  readonly lastAsked: number
}

let isAsking = false

/** Asks an optional question, but not too early or too often. Returns null if it isn't due. */
export async function askOccasionally(question: Question): Promise<Answer | null> {
  if (isAsking) return null
  isAsking = true
  try {
    return await ask(question)
  } finally {
    isAsking = false
  }
}

async function ask(question: Question): Promise<Answer | null> {
  const { title, content, confirm, lastAsked, daysBetween, count } = question
  if (lastAsked === neverAskAgainValue) return null
  const time = now()
  if (lastAsked === 0 && (await count()) < 20) return null
  if (time - lastAsked < daysBetween * aDay) return null
  // If a page or dialog is open, the question waits for the next occasion. The user may have started to write meanwhile, and
  // would continue to type in the dialog with the question.
  if (layers.canPop) return null
  const answer = await NavigationHelper.showThreeButtonsWarn({
    title,
    content,
    confirm,
    warn: S.noMoreReminder,
  })
  return { agrees: answer === 'confirm', lastAsked: answer === 'warn' ? neverAskAgainValue : time }
}
