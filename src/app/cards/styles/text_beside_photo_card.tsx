import { plainText } from '#app/cards/body/body_text.ts'
import { PlainText } from '#app/cards/body/plain_text.tsx'
import { CardFrame } from '#app/cards/card_frame.tsx'
import { DiaryCardImages } from '#app/cards/media/diary_card_images.tsx'
import { coverCandidates, mediasBelowText } from '#app/cards/media/medias_below_text.ts'
import { DiaryTimeView } from '#app/cards/parts/diary_time_view.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import styles from './text_beside_photo_card.module.css'

/** Card with three lines of text and the first photo. */
export function DiaryNewsCard() {
  const diary = useCard().diary
  const text = plainText(diary.event)
  const [picture] = coverCandidates(diary)
  if (text === '') {
    return (
      <CardFrame look="bare">
        {/* A photo that is part of the text would not be shown otherwise. */}
        {mediasBelowText(diary).length > 0 ? <DiaryCardImages /> : picture && <Thumbnail picture={picture} />}
        <DiaryTimeView />
      </CardFrame>
    )
  }
  return (
    <CardFrame look="bare" className={styles.card}>
      <div className={styles.text}>
        <PlainText text={text} />
        <DiaryTimeView />
      </div>
      {picture && <Thumbnail picture={picture} />}
    </CardFrame>
  )
}

const Thumbnail = ({ picture: { path } }: { readonly picture: DiaryMedia }) => (
  <DiaryImage path={path} width={120} height={80} />
)
