import { CardFrame } from '#app/cards/card_frame.tsx'
import { CardContent } from '#app/cards/parts/card_content.tsx'
import { CardHeader } from '#app/cards/parts/card_header.tsx'

/** The usual card: time, text, photos, chips, place and counts. */
export function DiaryNormalCard() {
  return (
    <CardFrame>
      <CardHeader />
      <CardContent />
    </CardFrame>
  )
}
