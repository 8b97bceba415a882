/*
 * Offers three choices for the comment button and stores the selected one in the diary config. The
 * choice goes out through the notifier and comes back through the watched value, so the component
 * keeps no state of its own.
 */
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { commentButtonTypes } from '#common/records/preferences/general_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { S } from '#common/texts/s.ts'

/** Setting for when entry cards show a comment button. The sheet stays open after a choice. */
export function CustomCommentTypeDialog() {
  const config = useNotifier(diaryConfigStateProvider)
  // The config's value goes through valueAtOrFirst with commentButtonTypes before it is compared
  // with the choices, so the `value` strings below have to match the names in that list.
  const chosen = useWatch(diaryConfigStateProvider, ({ commentButtonType }) =>
    valueAtOrFirst(commentButtonTypes, commentButtonType),
  )
  return (
    <>
      <ScreenReaderTitle text={S.commentInfo} />
      <SingleChoiceSection
        choices={[
          { value: 'alwaysShow', title: S.commentInfoAlwaysShow },
          { value: 'onlyExist', title: S.commentOnlyExist },
          { value: 'neverShow', title: S.commentNeverShow },
        ]}
        chosen={chosen}
        onChosen={(type) => config.choose('commentButtonType', type)}
      />
      <AppSafeBottomSpace />
    </>
  )
}
