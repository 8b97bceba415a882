import type { WebSocket } from 'ws'
import type { WidgetData } from '#common/records/widgets/widget_data.ts'
import { aMinute } from '#common/time/durations.ts'
import { randomSeed } from '#core/db/entries/widget_queries.ts'

/** Delay in ms before the widgets are updated, so that many changes, for example by an import, cause only one update. */
const updateDelay = 1000
/** Time in ms after which the widgets show other entries. It may also be another day by then. */
const selectionTime = 10 * aMinute

/**
 * Sends data to the pages that draw the widgets of the home screen. These pages only listen, and another page can use the diary
 * at the same time. If no widget page is open, no data are read.
 */
export class HomeWidgets {
  readonly #readData: (seed: number) => WidgetData
  readonly #report: (error: unknown) => void
  readonly #pages = new Set<WebSocket>()
  #updateTimer: ReturnType<typeof setTimeout> | undefined
  #selectionTimer: ReturnType<typeof setTimeout> | undefined
  /**
   * Seed for the selection of random entries. It stays the same for a while: otherwise the entries would change while the user
   * writes.
   */
  #seed = randomSeed()

  constructor(readData: (seed: number) => WidgetData, report: (error: unknown) => void) {
    this.#readData = readData
    this.#report = report
  }

  accept(page: WebSocket): void {
    this.#pages.add(page)
    page.on('close', () => this.#pages.delete(page))
    this.send()
  }

  /** Must be called when something that the widgets show may have changed. The widgets are updated after a short delay. */
  update(): void {
    if (this.#pages.size > 0) this.#updateTimer ??= setTimeout(() => this.send(), updateDelay).unref()
  }

  /** Updates the widgets at once, for example when the diary is locked. */
  send(): void {
    clearTimeout(this.#updateTimer)
    clearTimeout(this.#selectionTimer)
    this.#updateTimer = undefined
    if (this.#pages.size === 0) return
    this.#selectionTimer = setTimeout(() => this.#selectOthers(), selectionTime).unref()
    try {
      const data = JSON.stringify(this.#readData(this.#seed))
      for (const page of this.#pages) page.send(data)
    } catch (error) {
      // If the data can't be read, the widgets keep showing the previous data.
      this.#report(error)
    }
  }

  #selectOthers(): void {
    this.#seed = randomSeed()
    this.send()
  }

  end(): void {
    for (const page of this.#pages) page.terminate()
  }
}
