import { CardFrame } from '#app/cards/card_frame.tsx'
import { CardContent } from '#app/cards/parts/card_content.tsx'
import { TopView } from '#app/cards/parts/top_view.tsx'

/** The normal card, laid straight on the page. */
export function DiaryExpandedCard() {
  return (
    <CardFrame look="bare">
      <TopView />
      <CardContent />
    </CardFrame>
  )
}
