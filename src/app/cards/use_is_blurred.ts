import { useCard } from '#app/state/entries/card_context.ts'

/** Whether an entry is blurred, and nobody looks back at it on purpose. */
export function useIsBlurred(): boolean {
  const { cardType, diary } = useCard()
  return diary.blur && cardType !== 'randomReview'
}
