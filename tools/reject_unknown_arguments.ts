/** Throws if an argument of the command line is unknown. Otherwise a misspelled name would select nothing, or everything. */
export function rejectUnknownArguments(wanted: readonly string[], known: readonly string[]): void {
  const unknown = wanted.filter((name) => !known.includes(name))
  if (unknown.length > 0) throw new Error(`No ${unknown.join(', ')}. There are: ${known.join(', ')}`)
}
