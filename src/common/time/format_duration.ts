/** Formats a duration as minutes and seconds, such as "03:07". An hour is "60:00". */
export function formatDuration(seconds: number): string {
  const two = (value: number) => String(Math.trunc(value)).padStart(2, '0')
  return `${two(seconds / 60)}:${two(seconds % 60)}`
}
