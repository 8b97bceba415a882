/** Formats by their stored names: `bold`, `header`, `list`, `size`, `color` and all others of `createFormatRegistry`. */
export type Formats = Readonly<Record<string, unknown>>

/** Returns the change that removes these formats. Formats of other app versions, stored in `keep` and `keepLine`, stay. */
export function attributesRemovingFormats(formats: readonly Formats[]): Readonly<Record<string, null>> {
  const names = formats.flatMap(Object.keys).filter((name) => !name.startsWith('keep'))
  return Object.fromEntries(names.map((name) => [name, null]))
}
