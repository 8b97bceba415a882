import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { type Choice, SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { AppBottomPopupTitle } from './sheet_title.tsx'

interface Question<Value> {
  readonly title: string
  readonly choices: readonly Choice<Value>[]
  readonly current: Value
  readonly pageName: string
  /** Whether the user can tap the current value again, which closes the sheet. */
  readonly mayStay?: boolean
}

/**
 * Shows a sheet in which the user chooses one of a few values. Resolves with the value, or with null if the user closes the
 * sheet.
 */
export function showChoiceSheet<Value extends string>(question: Question<Value>): Promise<Value | null> {
  const { title, choices, current, pageName, mayStay = false } = question
  return NavigationHelper.showBottomDialog<Value>(
    <>
      <AppBottomPopupTitle title={title} />
      <SingleChoiceSection
        choices={choices}
        chosen={current}
        onChosen={(value) => (mayStay || value !== current) && NavigationHelper.pop(value)}
      />
      <AppSafeBottomSpace />
    </>,
    { pageName, showDragHandle: true },
  )
}
