import { useCard } from '#app/state/entries/card_context.ts'

/** Whether the card hides its content by a blur. The random review shows blurred entries, too. */
export function useIsBlurred(): boolean {
  const { cardType, diary } = useCard()
  return diary.blur && cardType !== 'randomReview'
}
