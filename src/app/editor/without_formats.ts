/** By their stored names: `bold`, `header`, `list`, `size`, `color` and whatever else `diaryFormats` has. */
export type Formats = Readonly<Record<string, unknown>>

/** The change that takes these formats away. What other versions have written and this one doesn't know stays. */
export function withoutFormats(formats: readonly Formats[]): Readonly<Record<string, null>> {
  const names = formats.flatMap(Object.keys).filter((name) => !name.startsWith('keep'))
  return Object.fromEntries(names.map((name) => [name, null]))
}
