import type { Pages } from './pages.ts'
import { rowsOn, type StoredRow } from './stored_rows.ts'

/** All rows of a file, by the pages on which they stand, until somebody takes them. */
export class Leaves {
  readonly #pages: Pages
  readonly #rows = new Map<number, StoredRow[]>()

  constructor(pages: Pages) {
    this.#pages = pages
    const unused = pages.unused()
    const numbers = Array.from({ length: pages.count }, (_, index) => index + 1)
    const used = numbers.filter((number) => !unused.has(number))
    this.#read(used.filter((number) => pages.at(number).kind === 'table leaf'))
    // What is left without a kind has lost its beginning.
    const others = new Set([...this.#rows.values()].flat().flatMap((row) => row.others))
    this.#read(used.filter((number) => !pages.at(number).kind && !others.has(number)))
  }

  #read(numbers: readonly number[]): void {
    for (const number of numbers) this.#rows.set(number, rowsOn(this.#pages, this.#pages.at(number)))
  }

  /** The rows to which the first page of a table leads. */
  takeFrom(first: number, seen = new Set<number>()): StoredRow[] {
    if (seen.has(first) || first < 1 || first > this.#pages.count) return []
    seen.add(first)
    const rows = this.#rows.get(first)
    this.#rows.delete(first)
    if (rows) return rows
    const page = this.#pages.at(first)
    if (page.kind !== 'table branch') return []
    return this.#pages.below(page, first).flatMap((number) => this.takeFrom(number, seen))
  }

  /** Of the others, those that belong to the one who takes them. */
  take(isMine: (row: StoredRow) => boolean): StoredRow[] {
    const taken: StoredRow[] = []
    for (const [number, rows] of this.#rows) {
      taken.push(...rows.filter(isMine))
      this.#rows.set(
        number,
        rows.filter((row) => !isMine(row)),
      )
    }
    return taken
  }
}
