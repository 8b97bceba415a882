import { CheckIcon } from '@phosphor-icons/react/Check'
import { useRef, useState } from 'react'
import { prefersReducedMotion } from '#app/layers/slide.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { calendarImageMonthMediasProvider } from '#app/state/calendar/day_cover_choices.ts'
import { CalendarImageCoverHelper } from '#app/state/calendar/set_day_cover.ts'
import { SwipeableMonthCalendar } from '#app/widgets/calendar/swipeable_month_calendar.tsx'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { VirtualList, type VirtualListHandle } from '#app/widgets/lists/virtual_list.tsx'
import { MediaGridView } from '#app/widgets/media/single_square_tile.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { CoverChoice, DayCoverChoices } from '#common/records/media/album_entry.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { formatTodayYesterdayOrDate } from '#common/time/format_today_yesterday_or_date.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './calendar_image_manager_page.module.css'

/** Estimated height in points of a day with all its pictures. On a phone three pictures fit side by side. */
const heightOf = ({ covers }: DayCoverChoices) => 48 + Math.ceil(covers.length / 3) * 119

/** Page on which the user chooses for each day which picture the calendar shows. */
export function CalendarImageManagerPage() {
  const container = useContainer()
  const [selected, select] = useState(() => container.read(calendarDateProvider))
  const month = TimeHelper.getMonthFirstDay(selected)
  const answer = useWatch(calendarImageMonthMediasProvider(month))
  const medias = useNotifier(calendarImageMonthMediasProvider(month))
  const days = useRef<VirtualListHandle>(null)
  const [isSaving, setSaving] = useState(false)

  const changeMonth = (to: CalendarDay) => {
    const date = CalendarDay.dayOfMonth(selected)
    select(Math.min(CalendarDay.addDays(to, date - 1), TimeHelper.getMonthLastDate(to)) as CalendarDay)
  }
  const choose = (day: CalendarDay) => {
    select(day)
    const index = answer.value?.findIndex((found) => found.day === day) ?? -1
    if (index >= 0) days.current?.scrollToIndex(index, prefersReducedMotion() ? 'auto' : 'smooth')
  }
  const setCover = async (cover: CoverChoice, day: CalendarDay) => {
    if (isSaving) return
    setSaving(true)
    await CalendarImageCoverHelper.setCover(mediaOf(cover), day)
    setSaving(false)
  }
  return (
    <div className={styles.page}>
      <PageScaffold appBar={<VomoAppBar title={S.calendarImage} />} scrollsItself>
        <section className={styles.month}>
          <h2 className={styles.name}>{TimeHelper.formatYM(selected)}</h2>
          <SwipeableMonthCalendar
            selected={selected}
            cellStyle="image"
            onTurn={changeMonth}
            onChoose={choose}
          />
        </section>
        <div className={styles.days} data-writing={isSaving}>
          <QueryView
            answer={answer}
            nothing={<p className={styles.nothing}>{S.nothingHere}</p>}
            onRetry={() => void medias.refresh()}
          >
            {(found) => (
              <VirtualList
                // Each month has its own React key, so that its list of days begins at the top.
                key={month}
                ref={days}
                items={found}
                estimate={heightOf}
                footer={<AppSafeBottomSpace />}
              >
                {({ day, covers }) => (
                  <section className={styles.day}>
                    <h2>{formatTodayYesterdayOrDate(day)}</h2>
                    <div className={styles.covers}>
                      {covers.map((cover) => (
                        <CoverTile key={cover.path} cover={cover} onTap={() => void setCover(cover, day)} />
                      ))}
                    </div>
                  </section>
                )}
              </VirtualList>
            )}
          </QueryView>
        </div>
      </PageScaffold>
    </div>
  )
}

function CoverTile({ cover, onTap }: { readonly cover: CoverChoice; readonly onTap: () => void }) {
  return (
    <div className={styles.cover} data-chosen={cover.isChosen}>
      <MediaGridView media={mediaOf(cover)} onTap={onTap} />
      {cover.isChosen && (
        <span className={styles.check}>
          <CheckIcon size={15} weight="bold" />
        </span>
      )}
    </div>
  )
}

const mediaOf = ({ path, name, mediaType }: CoverChoice) => DiaryMedia.of({ path, name, mediaType })
