/** Minutes and seconds, as a clock shows them. An hour is sixty minutes. */
export function formatDuration(seconds: number): string {
  const two = (value: number) => String(Math.trunc(value)).padStart(2, '0')
  return `${two(seconds / 60)}:${two(seconds % 60)}`
}
