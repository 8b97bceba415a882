import { S } from '#common/texts/s.ts'

/**
 * The part of `performance` that Node.js and browsers have in common. Its clock doesn't jump when the user changes the
 * computer's date.
 */
interface Timeline {
  now(): number
  mark(name: string): unknown
  measure(name: string, startMark: string): unknown
}

const section = 'app_startup'
const firstFrame = 'first_frame_rendered'
const rule = '='.repeat(60)

/** Records the steps of the app's start, each with the time since the start in ms. */
export class StartupPerformanceTracker {
  readonly #print: (line: string) => void
  readonly #timeline: Timeline
  readonly #durations = new Map<string, number>()
  #start: number | undefined

  constructor(print: (line: string) => void, timeline: Timeline) {
    this.#print = print
    this.#timeline = timeline
  }

  init(): void {
    this.#start = this.#timeline.now()
    this.#timeline.mark(section)
    this.#log(S.startBegins, 0)
  }

  checkpoint(name: string): void {
    if (this.#start === undefined) return
    const milliseconds = Math.trunc(this.#timeline.now() - this.#start)
    this.#durations.set(name, milliseconds)
    this.#log(name, milliseconds)
  }

  markFirstFrameRendered(): void {
    if (this.#start === undefined || this.#durations.has(firstFrame)) return
    this.checkpoint(firstFrame)
    this.#timeline.measure(section, section)
    this.#printSummary()
  }

  get startupDuration(): number | undefined {
    return this.#durations.get(firstFrame)
  }

  /** Steps of the app's start in the order in which they were reached, each with the time since the start in ms. */
  get allCheckpoints(): Readonly<Record<string, number>> {
    return Object.fromEntries(this.#durations)
  }

  #log(name: string, milliseconds: number): void {
    this.#print(`🚀 [Startup] ${name}: ${milliseconds}ms`)
  }

  #printSummary(): void {
    const checkpoints = [...this.#durations]
      .sort(([, a], [, b]) => a - b)
      .map(([name, milliseconds]) => `  ${name.padEnd(35)}: ${String(milliseconds).padStart(5)}ms`)
    const total = `${S.startTimesTotal}: ${this.startupDuration}ms`
    for (const line of [
      `\n${rule}`,
      `📊 ${S.startSummary}`,
      rule,
      ...checkpoints,
      rule,
      total,
      `${rule}\n`,
    ]) {
      this.#print(line)
    }
  }
}
