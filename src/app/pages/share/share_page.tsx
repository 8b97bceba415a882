import { useEffect } from 'react'
import { DiaryCardCell } from '#app/cards/diary_card_cell.tsx'
import { maxEntriesInPicture } from '#app/cards/selection/selection_actions.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { ShareConfig } from '#common/records/preferences/share_config.ts'
import { S } from '#common/texts/s.ts'
import { GradientBackground } from './background/gradient_background.tsx'
import { type CardStyleAndFont, ShareDiaryContainer } from './preview_with_settings/share_diary_container.tsx'
import { ShareAppInfoView } from './share_app_info_view.tsx'
import styles from './share_page.module.css'
import { ShareUserInfo } from './share_user_info.tsx'

interface Props {
  readonly diaries: readonly Diary[]
  /** Whether the picture contains all chosen entries. False if there were too many for one picture. */
  readonly isWhole: boolean
}

/** Page that shares entries as a picture. */
export function SharePage({ diaries, isWhole }: Props) {
  // The toast is shown after the entries are rendered. That takes a while, so an earlier toast would be gone before the user
  // sees it.
  useEffect(() => {
    if (!isWhole) ToastHelper.showToast(S.shareTooMany(maxEntriesInPicture))
  }, [isWhole])
  return (
    <ShareDiaryContainer>
      {(look) => (
        <GradientBackground font={look.font}>
          <SharedDiaries diaries={diaries} look={look} />
        </GradientBackground>
      )}
    </ShareDiaryContainer>
  )
}

function SharedDiaries({
  diaries,
  look: { cardType },
}: Pick<Props, 'diaries'> & { readonly look: CardStyleAndFont }) {
  const expandImage = useWatch(shareConfigStateProvider, (config) => config.expandImage)
  const showComment = useWatch(shareConfigStateProvider, (config) => config.showComment)
  const showBlurDiary = useWatch(shareConfigStateProvider, (config) => config.showBlurDiary)
  const hasHeader = useWatch(shareConfigStateProvider, ShareConfig.hasHeader)
  // Blurred entries are left out of the picture, unless the user shares a single entry on purpose.
  const shown = showBlurDiary || diaries.length < 2 ? diaries : diaries.filter(({ blur }) => !blur)
  return (
    <div className={styles.content} data-wide={DiaryCardType.showSeparator(cardType)}>
      <div className={styles.header}>
        <ShareUserInfo />
      </div>
      <div className={styles.cards} data-first={!hasHeader}>
        {shown.map((diary, index) => (
          <DiaryCardCell
            key={diary.id}
            diary={diary}
            cardType={cardType}
            diariesType="share"
            showDate
            isFirst={index === 0}
            isLast={index === shown.length - 1}
            expandImage={expandImage}
            showComment={showComment}
          />
        ))}
      </div>
      <ShareAppInfoView />
    </div>
  )
}
