import { CardFrame } from '#app/cards/card_frame.tsx'
import { CardContent } from '#app/cards/parts/card_content.tsx'
import { CardHeader } from '#app/cards/parts/card_header.tsx'

/** The normal card of an entry, but without a background of its own. */
export function DiaryBorderlessCard() {
  return (
    <CardFrame look="bare">
      <CardHeader />
      <CardContent />
    </CardFrame>
  )
}
