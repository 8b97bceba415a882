import { anHour } from '#common/time/durations.ts'
import type { Millis } from '#common/time/millis.ts'

const width = 119

/** Draws a box around one logged text, with a line for the time where it is given. The entry ends with a line break. */
export function prettyEntry(text: string, at?: { time: Millis; elapsed: number }): string {
  const lines = text.split(/\r?\n/).map((line) => `│ ${line}`)
  if (at) lines.unshift(`│ ${timeOfDay(at.time)} (+${duration(at.elapsed)})`, `├${'┄'.repeat(width)}`)
  return [`┌${'─'.repeat(width)}`, ...lines, `└${'─'.repeat(width)}`, ''].join('\n')
}

function timeOfDay(time: Millis): string {
  const date = new Date(time)
  const pad = (n: number, digits = 2) => String(n).padStart(digits, '0')
  const seconds = `${pad(date.getSeconds())}.${pad(date.getMilliseconds(), 3)}`
  return `${pad(date.getHours())}:${pad(date.getMinutes())}:${seconds}`
}

/** Hours grow past a day, since a diary can stay open for weeks. */
function duration(milliseconds: number): string {
  return `${Math.floor(milliseconds / anHour)}${new Date(milliseconds).toISOString().slice(13, 23)}`
}
