import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { PreferenceSwitch } from '#app/pages/settings/preference_switch.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCardProvider, diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { S } from '#common/texts/s.ts'

/** Settings for how entries look as cards in lists. */
export function DiaryUISetting() {
  const cardType = useWatch(diaryCardProvider)
  const isNewestFirst = useWatch(diaryConfigStateProvider, (config) => config.showTimeLineDesc)
  return (
    <>
      <AppSection>
        <AppListTile
          title={S.cardStyle}
          valueText={DiaryCardType.title(cardType)}
          onTap={() => NavigationHelper.goCustomDiaryCardTypePage(cardType)}
        />
        <AppListTile title={S.commentStyle} onTap={NavigationHelper.goCustomCommentTypePage} />
        <AppListTile title={S.commentInfo} onTap={NavigationHelper.goCustomCommentTypeDialog} />
      </AppSection>
      <AppSection>
        <PreferenceSwitch field="showTime" title={S.showTime} />
        <PreferenceSwitch field="twentyFour" title={S.twentyFourMp} />
        <PreferenceSwitch field="showWordCount" title={S.showWordCount} />
        <PreferenceSwitch field="showMoreButton" title={S.showMoreButton} />
        <PreferenceSwitch
          field="showFestival"
          title={S.showFestivalEmoji}
          subtitle={S.showFestivalEmojiDesc}
        />
        <PreferenceSwitch
          field="showTimeLineDesc"
          title={S.timeLineDesc}
          subtitle={isNewestFirst ? S.presentToPast : S.pastToPresent}
        />
      </AppSection>
      <AppSection>
        <PreferenceSwitch field="showDiaryDetail" title={S.detailPage} subtitle={S.detailPageDesc} />
        <PreferenceSwitch
          field="simpleDiaryEvent"
          title={S.simpleDiaryContent}
          subtitle={S.simpleDiaryContentDesc}
        />
        <PreferenceSwitch field="foldDiaryWithStyle" title={S.keepSimpleDiaryContent} />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
