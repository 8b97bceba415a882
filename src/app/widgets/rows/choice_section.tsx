import { AppCheckListTile } from './app_check_list_tile.tsx'
import { AppSection } from './app_section.tsx'

export interface Choice<Value> {
  readonly value: Value
  readonly title: string
  readonly subtitle?: string | undefined
}

interface Props<Value> {
  /** Left out, the page's own title says what is chosen. */
  readonly header?: string | undefined
  readonly choices: readonly Choice<Value>[]
  readonly chosen: Value
  /** Hears of every tap, also of one on what is chosen already. */
  readonly onChosen: (value: Value) => void
}

/** Rows of which exactly one is chosen. */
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
