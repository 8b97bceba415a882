import type { WebSocket } from 'ws'
import type { WidgetData } from '#common/records/widgets/widget_data.ts'
import { aMinute } from '#common/time/durations.ts'
import { newLot } from '#core/db/entries/widget_picks.ts'

/** Milliseconds in which one deed changes many things, as an import does. */
const pause = 1000
/** Then other entries have their turn, and perhaps it is another day. */
const turn = 10 * aMinute

/**
 * Sends the widgets of the home screen what they show, to the pages that draw them. They only listen, and leave the diary to
 * the page that has it. With no such page open nothing is gathered.
 */
export class HomeWidgets {
  readonly #gather: (lot: number) => WidgetData
  readonly #report: (error: unknown) => void
  readonly #pages = new Set<WebSocket>()
  #soon: ReturnType<typeof setTimeout> | undefined
  #later: ReturnType<typeof setTimeout> | undefined
  /** By which entries are drawn until others have their turn: else they would change with every word that is written. */
  #lot = newLot()

  constructor(gather: (lot: number) => WidgetData, report: (error: unknown) => void) {
    this.#gather = gather
    this.#report = report
  }

  accept(page: WebSocket): void {
    this.#pages.add(page)
    page.on('close', () => this.#pages.delete(page))
    this.send()
  }

  /** Something that they show may have changed. They hear of it soon, and once of many changes. */
  update(): void {
    if (this.#pages.size > 0) this.#soon ??= setTimeout(() => this.send(), pause).unref()
  }

  /** At once, as when the diary is locked. */
  send(): void {
    clearTimeout(this.#soon)
    clearTimeout(this.#later)
    this.#soon = undefined
    if (this.#pages.size === 0) return
    this.#later = setTimeout(() => this.#turn(), turn).unref()
    try {
      const data = JSON.stringify(this.#gather(this.#lot))
      for (const page of this.#pages) page.send(data)
    } catch (error) {
      // They go on with what they have.
      this.#report(error)
    }
  }

  #turn(): void {
    this.#lot = newLot()
    this.send()
  }

  end(): void {
    for (const page of this.#pages) page.terminate()
  }
}
