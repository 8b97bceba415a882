import { CardFrame } from '#app/cards/card_frame.tsx'
import { CardContent } from '#app/cards/parts/card_content.tsx'
import { TopView } from '#app/cards/parts/top_view.tsx'

/** Time, words, photographs, chips, place and counts. */
export function DiaryNormalCard() {
  return (
    <CardFrame>
      <TopView />
      <CardContent />
    </CardFrame>
  )
}
