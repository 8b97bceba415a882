/** Returns the name at a stored position in a list, or the first name if this app version doesn't know the position. */
export function valueAtOrFirst<const Name extends string>(
  names: readonly [Name, ...Name[]],
  index: number,
): Name {
  return names[index] ?? names[0]
}
