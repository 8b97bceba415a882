/*
 * Draws the entries of one date as a column of sections, one for each year passed in. The
 * container calls a render function with the current look, whose font goes to the background and
 * whose card type goes to the cards. The header and the last line read the share settings
 * themselves, so only the entries are handed down.
 */
import { DiaryCardCell } from '#app/cards/diary_card_cell.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { ShareConfig } from '#common/records/preferences/share_config.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { GradientBackground } from './background/gradient_background.tsx'
import { type CardStyleAndFont, ShareDiaryContainer } from './preview_with_settings/share_diary_container.tsx'
import { ShareAppInfoView } from './share_app_info_view.tsx'
import styles from './share_page.module.css'
import { ShareUserInfo } from './share_user_info.tsx'

interface Props {
  /** One date in several years, with the entries of each year. */
  readonly years: readonly { readonly date: CalendarDay; readonly diaries: readonly Diary[] }[]
}

/** Page that shares the entries of one date in several years as a picture. */
export function ShareFiveYearDiaryPage({ years }: Props) {
  return (
    <ShareDiaryContainer>
      {(look) => (
        <GradientBackground font={look.font} hasGlass={false}>
          <Years years={years} look={look} />
        </GradientBackground>
      )}
    </ShareDiaryContainer>
  )
}

function Years({ years, look: { cardType } }: Props & { readonly look: CardStyleAndFont }) {
  // ShareUserInfo uses the same test to decide whether it renders anything. Both therefore agree
  // on whether the cards are the first thing in the picture.
  const hasHeader = useWatch(shareConfigStateProvider, ShareConfig.hasHeader)
  // First and last are counted within a year, not over the whole picture: of three entries in a
  // year, index 0 is first and index 2 is last, and a lone entry is both. A year without entries
  // still gets its heading. The date is the key of a section, so it must not occur twice in
  // `years`.
  return (
    <div className={styles.content}>
      <div className={styles.header}>
        <ShareUserInfo />
      </div>
      <div className={styles.cards} data-first={!hasHeader}>
        {years.map(({ date, diaries }) => (
          <section key={date}>
            <h2 className={styles.year}>
              <span>
                {TimeHelper.formatY(date)} {TimeHelper.formatWeekday(date)}
              </span>
            </h2>
            {diaries.map((diary, index) => (
              <DiaryCardCell
                key={diary.id}
                diary={diary}
                cardType={cardType}
                diariesType="share"
                showDate
                isFirst={index === 0}
                isLast={index === diaries.length - 1}
              />
            ))}
          </section>
        ))}
      </div>
      <ShareAppInfoView more={S.fiveYearDiary} />
    </div>
  )
}
