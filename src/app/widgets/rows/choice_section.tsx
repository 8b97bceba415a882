import { AppCheckListTile } from './app_check_list_tile.tsx'
import { AppSection } from './app_section.tsx'

export interface Choice<Value> {
  readonly value: Value
  readonly title: string
  readonly subtitle?: string | undefined
}

interface Props<Value> {
  /** Heading of the group, and its name for screen readers. If it is missing, they use the page's title. */
  readonly header?: string | undefined
  readonly choices: readonly Choice<Value>[]
  readonly chosen: Value
  /** Called for every tap, even on the value that is already chosen. */
  readonly onChosen: (value: Value) => void
}

/** A group of rows of which exactly one is chosen. */
export function ChoiceSection<Value extends string | number | boolean | null>({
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
