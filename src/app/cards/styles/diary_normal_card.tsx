import { CardFrame } from '#app/cards/card_frame.tsx'
import { CardContent } from '#app/cards/parts/card_content.tsx'
import { CardHeader } from '#app/cards/parts/card_header.tsx'

/** The usual card of an entry: time, text, photos, chips, place, and the numbers of words and comments. */
export function DiaryNormalCard() {
  return (
    <CardFrame>
      <CardHeader />
      <CardContent />
    </CardFrame>
  )
}
