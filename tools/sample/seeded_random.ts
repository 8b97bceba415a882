/** A random number generator. The same seed always gives the same numbers, so that a sample diary never changes. */
export class SeededRandom {
  #state: number

  constructor(seed: number) {
    this.#state = seed
  }

  /** Returns a number from 0 up to, but not including, 1. The algorithm is mulberry32. */
  next(): number {
    this.#state = (this.#state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }

  /** Returns a whole number from 0 up to, but not including, `limit`. */
  integerBelow(limit: number): number {
    return Math.floor(this.next() * limit)
  }

  isTrue(chance: number): boolean {
    return this.next() < chance
  }

  oneOf<Value>(values: readonly Value[]): Value {
    return values[this.integerBelow(values.length)] as Value
  }
}
