/*
 * Offers the two arrangements of the formatting buttons and marks the current one. It stores
 * nothing: the chosen value is handed to the navigation as the result of the closed dialog, so
 * whoever opened it has to apply it.
 */
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { richEditorStyles } from '#common/records/preferences/general_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { S } from '#common/texts/s.ts'

/** Asks whether the text formatting buttons are arranged as a grid or in one row. */
export function CustomRichEditorStyleDialog() {
  // The stored editStyle is a position in richEditorStyles. It is turned into the style's name
  // here, because the choices below are identified by name.
  const current = useWatch(diaryConfigStateProvider, ({ editStyle }) =>
    valueAtOrFirst(richEditorStyles, editStyle),
  )
  return (
    <>
      <ScreenReaderTitle text={S.buttonArrangementMode} />
      <SingleChoiceSection
        choices={[
          { value: 'grid', title: S.grid },
          { value: 'horList', title: S.horizontalList },
        ]}
        chosen={current}
        onChosen={NavigationHelper.pop}
      />
      <AppSafeBottomSpace />
    </>
  )
}
