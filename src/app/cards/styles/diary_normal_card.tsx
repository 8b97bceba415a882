import { CardFrame } from '#app/cards/card_frame.tsx'
import { CardHeader } from '#app/cards/parts/card_header.tsx'
import { TextMediaAndComments } from '#app/cards/parts/text_media_and_comments.tsx'

/** The usual card of an entry: time, text, photos, chips, place, and the numbers of words and comments. */
export function DiaryNormalCard() {
  return (
    <CardFrame>
      <CardHeader />
      <TextMediaAndComments />
    </CardFrame>
  )
}
