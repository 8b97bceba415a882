/** What nobody knows would run everything, or nothing. */
export function checkNames(wanted: readonly string[], known: readonly string[]): void {
  const unknown = wanted.filter((name) => !known.includes(name))
  if (unknown.length > 0) throw new Error(`No ${unknown.join(', ')}. There are: ${known.join(', ')}`)
}
