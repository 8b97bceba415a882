/** Only tables have rows; what an index holds stands in its table too. */
type Kind = 'table leaf' | 'table branch' | 'index leaf' | 'index branch' | undefined

const kinds: Readonly<Record<number, Kind>> = {
  2: 'index branch',
  5: 'table branch',
  10: 'index leaf',
  13: 'table leaf',
}

const sizes = [512, 1024, 2048, 4096, 8192, 16384, 32768]

export interface Page {
  readonly bytes: Buffer
  /** What else there is, the text of long rows above all, has no kind. */
  readonly kind: Kind
  /** Where each thing stands that the page lists. What is deleted may stand there too, but is not in the list. */
  readonly places: readonly number[]
}

/**
 * The pages of a damaged SQLite file, read past SQLite, which gives up at the first bad spot on its way to them. The
 * format is public and lasts: https://sqlite.org/fileformat2.html
 */
export class Pages {
  readonly size: number
  readonly count: number
  /** By it the diary knows which of its versions has last written here. */
  readonly userVersion: number | undefined
  /** The last page that the file had before it was cut off. */
  readonly #last: number
  readonly #file: Buffer

  constructor(file: Buffer) {
    this.#file = file
    const head = Buffer.concat([this.#file], 100)
    const isReadable = head.toString('latin1', 0, 15) === 'SQLite format 3'
    const size = isReadable ? head.readUInt16BE(16) : 0
    this.size = size === 1 ? 65536 : sizes.includes(size) ? size : 4096
    this.userVersion = isReadable ? head.readUInt32BE(60) : undefined
    this.count = Math.ceil(this.#file.length / this.size)
    this.#last = isReadable ? head.readUInt32BE(28) : 1 << 24
  }

  /** The numbers begin at 1. Where the file was cut off, the rest of the page is empty. */
  at(number: number): Page {
    const start = (number - 1) * this.size
    const found = this.#file.subarray(start, start + this.size)
    const bytes = found.length === this.size ? found : Buffer.concat([found], this.size)
    // The first page begins with what is true of the whole file.
    const head = number === 1 ? 100 : 0
    const kind = kinds[bytes.readUInt8(head)]
    const list = head + (kind?.endsWith('branch') ? 12 : 8)
    const length = kind ? Math.min(bytes.readUInt16BE(head + 3), (this.size - list) >> 1) : 0
    const places = Array.from({ length }, (_, index) => bytes.readUInt16BE(list + index * 2))
    return { bytes, kind, places }
  }

  /** The first page of a table or an index, and all those to which it leads. */
  tree(first: number, found = new Set<number>()): ReadonlySet<number> {
    if (found.has(first) || first < 1 || first > this.count) return found
    found.add(first)
    const { bytes, kind, places } = this.at(first)
    if (!kind?.endsWith('branch')) return found
    const last = (first === 1 ? 100 : 0) + 8
    for (const place of [...places, last]) {
      if (place <= this.size - 4) this.tree(bytes.readUInt32BE(place), found)
    }
    return found
  }

  /**
   * The pages that nothing uses any more, where old rows may still be read. They stand in lists of their own, which look
   * like no other page: so each is found, also when the way from one to the next is lost.
   */
  unused(): ReadonlySet<number> {
    const unused = new Set<number>()
    for (let number = 2; number <= this.count; number++) {
      const { bytes } = this.at(number)
      const [next, length] = [bytes.readUInt32BE(0), bytes.readUInt32BE(4)]
      if (next >> 24 || length === 0 || length > this.size / 4 - 2) continue
      const listed = Array.from({ length }, (_, index) => bytes.readUInt32BE(8 + index * 4))
      if (!listed.every((page) => page > 1 && page <= this.#last)) continue
      for (const page of [number, ...listed]) unused.add(page)
    }
    return unused
  }
}
