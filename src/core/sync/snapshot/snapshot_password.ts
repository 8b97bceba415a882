const firstEncryptedVersion = 3

/** Returns the password for snapshots of an app version. Versions before 3 have none. */
export function snapshotPassword(version: string, password: string): string | undefined {
  const major = Number(/^\s*(\d+)/.exec(version)?.[1] ?? 0)
  return major >= firstEncryptedVersion ? password : undefined
}
