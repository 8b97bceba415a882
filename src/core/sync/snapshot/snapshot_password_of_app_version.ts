const firstEncryptedVersion = 3

/** Returns the password for snapshots that an app version creates. Versions before 3 don't encrypt them. */
export function snapshotPasswordOfAppVersion(version: string, password: string): string | undefined {
  const major = Number(/^\s*(\d+)/.exec(version)?.[1] ?? 0)
  return major >= firstEncryptedVersion ? password : undefined
}
