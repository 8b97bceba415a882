import type { Pages } from './pages.ts'
import { type FindEnd, rowsOn, type StoredRow } from './stored_rows.ts'

/** All rows of a file, by the pages on which they stand, until somebody takes them. */
export class Leaves {
  readonly #pages: Pages
  readonly #rows = new Map<number, StoredRow[]>()
  readonly #unused: ReadonlySet<number>

  constructor(pages: Pages) {
    this.#pages = pages
    this.#unused = pages.unused()
    const all = Array.from({ length: pages.count }, (_, index) => index + 1)
    const used = all.filter((number) => !this.#unused.has(number))
    this.#read(
      all.filter((number) => pages.at(number).kind === 'table leaf'),
      () => undefined,
    )
    const withoutRow = () => {
      const others = new Set(
        used.flatMap((number) => this.#rows.get(number) ?? []).flatMap((row) => row.others),
      )
      return used.filter((number) => !pages.at(number).kind && !others.has(number))
    }
    const ends = endsAmong(pages, withoutRow())
    const isLacking = ([, rows]: readonly [number, readonly StoredRow[]]) => rows.some((row) => row.lost > 0)
    const lacking = [...this.#rows].filter(isLacking).map(([number]) => number)
    this.#read(lacking, (length) => ends.get(length))
    // A page that is still nobody's has lost its beginning.
    this.#read(withoutRow(), () => undefined)
  }

  #read(numbers: readonly number[], findEnd: FindEnd): void {
    for (const number of numbers) {
      this.#rows.set(number, rowsOn(this.#pages, this.#pages.at(number), findEnd))
    }
  }

  /** The rows to which the first page of a table leads. */
  takeFrom(first: number): StoredRow[] {
    return [...this.#pages.tree(first)].flatMap((number) => {
      const rows = this.#rows.get(number) ?? []
      this.#rows.delete(number)
      return rows
    })
  }

  /** Of the others, those that belong to the one who takes them. Nobody's are those on pages that nothing uses. */
  take(isMine: (row: StoredRow) => boolean): StoredRow[] {
    const taken: StoredRow[] = []
    for (const [number, rows] of this.#rows) {
      if (this.#unused.has(number)) continue
      taken.push(...rows.filter(isMine))
      this.#rows.set(
        number,
        rows.filter((row) => !isMine(row)),
      )
    }
    return taken
  }
}

/**
 * The ends of texts to which nothing leads any more, by their lengths in pages. Where two are of one length, nobody can say
 * whose they are.
 */
function endsAmong(pages: Pages, numbers: readonly number[]): ReadonlyMap<number, number | undefined> {
  const next = new Map(numbers.map((number) => [number, pages.at(number).bytes.readUInt32BE(0)]))
  const led = new Set(next.values())
  const ends = new Map<number, number | undefined>()
  for (const first of numbers) {
    if (led.has(first)) continue
    let length = 0
    for (let number: number | undefined = first; number && length <= numbers.length; length++) {
      number = next.get(number)
    }
    ends.set(length, ends.has(length) ? undefined : first)
  }
  return ends
}
