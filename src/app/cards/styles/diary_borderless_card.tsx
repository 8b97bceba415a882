import { CardFrame } from '#app/cards/card_frame.tsx'
import { CardHeader } from '#app/cards/parts/card_header.tsx'
import { TextMediaAndComments } from '#app/cards/parts/text_media_and_comments.tsx'

/** The normal card of an entry, but without a background of its own. */
export function DiaryBorderlessCard() {
  return (
    <CardFrame look="bare">
      <CardHeader />
      <TextMediaAndComments />
    </CardFrame>
  )
}
