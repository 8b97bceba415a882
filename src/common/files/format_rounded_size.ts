const units = ['KB', 'MB', 'GB']

/** Formats a size in bytes that changes while it is shown, such as "512 B" or "1.5 KB". */
export function formatRoundedSize(bytes: number): string {
  if (bytes < 1024) return `${bytes.toFixed(0)} B`
  const power = Math.min(units.length, Math.floor(Math.log2(bytes) / 10))
  return `${(bytes / 1024 ** power).toFixed(1)} ${units[power - 1]}`
}
