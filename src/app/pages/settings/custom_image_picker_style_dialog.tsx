/*
 * Offers two picker styles and stores nothing itself. The tapped value goes to
 * NavigationHelper.pop, which closes the dialog and hands the value back, so saving is left to the
 * code that receives it.
 */
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { imagePickerStyles } from '#common/records/preferences/general_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { S } from '#common/texts/s.ts'

/** Asks whether photos are picked in the app's own album page or in the browser's file picker. */
export function CustomImagePickerStyleDialog() {
  // The stored setting is looked up in imagePickerStyles and not used as it is. The values of the
  // choices below have to match the entries of that list, or the current style would not be
  // marked.
  const current = useWatch(diaryConfigStateProvider, (config) =>
    valueAtOrFirst(imagePickerStyles, config.imagePickerStyle),
  )
  return (
    <>
      <ScreenReaderTitle text={S.imagePicker} />
      <SingleChoiceSection
        choices={[
          { value: 'wechat', title: S.wechatStyle },
          { value: 'system', title: S.systemDefault },
        ]}
        chosen={current}
        onChosen={NavigationHelper.pop}
      />
      <AppSafeBottomSpace />
    </>
  )
}
