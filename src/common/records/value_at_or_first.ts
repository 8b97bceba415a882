/** Returns the name at a stored position, or the first name if the position is unknown to this app version. */
export function valueAtOrFirst<const Name extends string>(
  names: readonly [Name, ...Name[]],
  index: number,
): Name {
  return names[index] ?? names[0]
}
