import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { neverAskAgainTime } from '#common/records/preferences/never_ask_again_time.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'

interface Question {
  readonly title: string
  readonly content: string
  readonly confirm: string
  /** Time of the last question in ms since 1970, 0 for never, or `neverAskAgainTime`. */
  readonly lastAsked: number
  readonly daysBetween: number
  /** Returns how many things the user has that the question is about. It is first asked when there are 20. */
  readonly count: () => Promise<number>
}

interface Answer {
  readonly agrees: boolean
  /** Time to store for the next question. */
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
  if (lastAsked === neverAskAgainTime) return null
  const time = now()
  if (lastAsked === 0 && (await count()) < 20) return null
  if (time - lastAsked < daysBetween * aDay) return null
  // The user may have started to write meanwhile, and would continue in the dialog.
  if (layers.canPop) return null
  const answer = await NavigationHelper.showThreeButtonsWarn({
    title,
    content,
    confirm,
    warn: S.noMoreReminder,
  })
  return { agrees: answer === 'confirm', lastAsked: answer === 'warn' ? neverAskAgainTime : time }
}
