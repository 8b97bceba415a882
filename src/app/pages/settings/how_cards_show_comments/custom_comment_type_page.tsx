/*
 * Places three comment switches inside EntryCardPreview. Each switch reads and writes its own
 * preference by field name; the page watches two of them only to choose the words next to the
 * switch, so a flip changes the text as well.
 */
import { EntryCardPreview } from '#app/cards/entry_card_preview.tsx'
import { PreferenceSwitch } from '#app/pages/settings/preference_switch.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'

/** Page with settings for how entry cards show comments, and a preview. */
export function CustomCommentTypePage() {
  // Picks the subtitle: timeline when on, S.coverBuilding when off.
  const timeLineComment = useWatch(diaryConfigStateProvider, (config) => config.timeLineComment)
  // Here the title itself changes with the value, so the row names the order in use and has no
  // subtitle.
  const isOldestFirst = useWatch(diaryConfigStateProvider, (config) => config.commentOrderByTimeLine)
  return (
    <PageScaffold appBar={<VomoAppBar title={S.commentStyle} />} scrollsItself>
      <EntryCardPreview>
        <AppSection>
          <PreferenceSwitch field="showCommentFollowDiary" title={S.followDiaryCard} />
          <PreferenceSwitch
            field="timeLineComment"
            title={S.style}
            subtitle={timeLineComment ? S.timeline : S.coverBuilding}
          />
          <PreferenceSwitch
            field="commentOrderByTimeLine"
            title={isOldestFirst ? S.orderByTimeline : S.orderByReverseTimeline}
          />
        </AppSection>
      </EntryCardPreview>
    </PageScaffold>
  )
}
