const firstSealedVersion = 3

/** The password of a snapshot made by this version of the diary: none before version 3. */
export function snapshotPassword(version: string, password: string): string | undefined {
  const major = Number(/^\s*(\d+)/.exec(version)?.[1] ?? 0)
  return major >= firstSealedVersion ? password : undefined
}
