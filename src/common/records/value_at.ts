/** The name at a stored position. A position that only another version knows counts as the first. */
export function valueAt<const Name extends string>(names: readonly [Name, ...Name[]], index: number): Name {
  return names[index] ?? names[0]
}
