import { AppCheckListTile } from './app_check_list_tile.tsx'
import { AppSection } from './app_section.tsx'

export interface Choice<Value> {
  readonly value: Value
  readonly title: string
  readonly subtitle?: string | undefined
}

interface Props<Value> {
  /** Heading of the group of choices, and its name for screen readers. Undefined: screen readers use the page's title. */
  readonly header?: string | undefined
  readonly choices: readonly Choice<Value>[]
  readonly chosen: Value
  /** Called with the value that the user taps, even if it is already chosen. */
  readonly onChosen: (value: Value) => void
}

/** A group of rows from which the user chooses exactly one. */
export function SingleChoiceSection<Value extends string | number | boolean | null>({
  header,
  choices,
  chosen,
  onChosen,
}: Props<Value>) {
  return (
    <AppSection isOneOf header={header}>
      {choices.map(({ value, ...row }) => (
        <AppCheckListTile
          key={String(value)}
          {...row}
          selected={value === chosen}
          onChanged={() => onChosen(value)}
        />
      ))}
    </AppSection>
  )
}
