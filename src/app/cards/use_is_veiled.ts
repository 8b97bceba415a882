import { useCard } from '#app/state/entries/card_place.ts'

/** Whether an entry is blurred, and nobody looks back at it on purpose. */
export function useIsVeiled(): boolean {
  const { cardType, diary } = useCard()
  return diary.blur && cardType !== 'randomReview'
}
