/** Formats a duration in seconds as minutes and seconds, such as "03:07". An hour is "60:00". */
export function formatDuration(seconds: number): string {
  const twoDigits = (value: number) => String(Math.trunc(value)).padStart(2, '0')
  return `${twoDigits(seconds / 60)}:${twoDigits(seconds % 60)}`
}
