/*
 * Opens a bottom sheet with one row per choice, and closes it with the value of the row that the
 * user taps. The result can be null, so callers have to handle that as well as a value.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppBottomPopupTitle } from './app_bottom_popup_title.tsx'

interface Choice<Value> {
  readonly value: Value
  readonly title: string
  readonly subtitle?: string
}

interface Question<Value> {
  readonly title: string
  readonly choices: readonly Choice<Value>[]
  /**
   * If this equals none of the values, no row is marked and a tap on any row closes the sheet.
   */
  readonly current: Value
  readonly pageName: string
}

/** Asks for one of a few things. A touch on the one that is chosen already changes nothing. */
export function chooseOne<Value extends string>(question: Question<Value>): Promise<Value | null> {
  const { title, choices, current, pageName } = question
  // With `current` 'a', a tap on 'a' stops at the comparison and the sheet stays open, while a tap
  // on 'b' pops with 'b'. The values are also the React keys, so they must be distinct.
  return NavigationHelper.showBottomDialog<Value>(
    <>
      <AppBottomPopupTitle title={title} />
      <AppSection isOneOf>
        {choices.map(({ value, ...row }) => (
          <AppCheckListTile
            key={value}
            {...row}
            selected={value === current}
            onChanged={() => value === current || NavigationHelper.pop(value)}
          />
        ))}
      </AppSection>
      <AppSafeBottomSpace />
    </>,
    { pageName, showDragHandle: true },
  )
}
