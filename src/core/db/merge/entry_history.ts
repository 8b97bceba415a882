import { createHash } from 'node:crypto'
import Delta from 'quill-delta'
import {
  applyUpdate,
  Doc,
  decodeStateVector,
  encodeStateAsUpdate,
  encodeStateVector,
  encodeStateVectorFromUpdate,
} from 'yjs'
import { EditorBody } from '#common/body/editor_body.ts'
import { separateMergedWords } from '#common/body/separate_merged_words.ts'
import { wordDiff } from '#common/body/word_diff.ts'
import type { Millis } from '#common/time/millis.ts'
import { type ChosenFields, toValidFields } from './mergeable_texts.ts'

/**
 * How an entry has come to be: every word of its text knows what it was written behind, and a mood or a place when it was
 * chosen. By it devices join their entries in any order and as often as they like, and all come to the same one.
 *
 * Each change bears a name that is made of its content alone. Two devices that make the same one, as when both take an
 * entry over from a version of the diary that keeps no history, have made one change and not two.
 */
export class EntryHistory {
  readonly #doc: Doc

  private constructor(kept?: Uint8Array) {
    this.#doc = new Doc()
    if (kept) applyUpdate(this.#doc, kept)
  }

  /** Of an entry that says this where none is kept, or only a damaged one: it would end every sync. */
  static open(kept: Uint8Array | null, body: string): EntryHistory {
    return (kept && readable(() => new EntryHistory(kept))) ?? EntryHistory.begin(body)
  }

  /** Of an entry that nobody has changed since other devices could hear of it. */
  static begin(body: string): EntryHistory {
    const history = new EntryHistory()
    history.#doc.clientID = nameOf(body, 0)
    history.#doc.getText().applyDelta(EditorBody.open(body).ops)
    return history
  }

  /** Whether an entry that says this, and was never changed, is where such a history has begun. */
  static hasBegunWith = (kept: Uint8Array, body: string): boolean =>
    readable(() => decodeStateVector(encodeStateVectorFromUpdate(kept)))?.has(nameOf(body, 0)) ?? false

  get kept(): Uint8Array {
    return encodeStateAsUpdate(this.#doc)
  }

  get document(): Delta {
    return new Delta(this.#doc.getText().toDelta())
  }

  /** Those that somebody has changed. */
  get facts(): ChosenFields {
    return toValidFields(this.#doc.getMap('facts').toJSON())
  }

  /** Whether the two have begun with the same text. */
  isOfOne(other: EntryHistory): boolean {
    const [own, others] = [this, other].map((history) => decodeStateVector(encodeStateVector(history.#doc)))
    return [...(own ?? [])].some(([name]) => others?.has(name))
  }

  /** Goes on to what the entry says by now. `known` are the facts with which it began. */
  write(body: string, facts: ChosenFields, known: ChosenFields, time: Millis): this {
    const before = { ...known, ...this.facts }
    const changes = Object.entries(facts).filter(([name, value]) => name in before && before[name] !== value)
    const change = wordDiff(this.document, EditorBody.open(body))
    return this.#change(change, Object.fromEntries(changes), time)
  }

  /** Takes in what has been written elsewhere. */
  join(other: EntryHistory): EntryHistory {
    const [kept, others] = [this.kept, other.kept]
    const change = this.#take(others)
    const all = Buffer.from(this.kept)
    if (all.equals(kept)) return this
    if (all.equals(others)) return other
    if (change.ops.length === 0) return this
    return this.#change(separateMergedWords(this.document, other.#take(kept), change), {}, 0)
  }

  #take(kept: Uint8Array): Delta {
    let change = new Delta()
    const text = this.#doc.getText()
    const note = ({ delta }: { delta: unknown }) => {
      change = change.compose(new Delta(delta as Delta['ops']))
    }
    text.observe(note)
    applyUpdate(this.#doc, kept)
    text.unobserve(note)
    return change
  }

  #change(change: Delta, facts: ChosenFields, time: number): this {
    if (change.ops.length === 0 && Object.keys(facts).length === 0) return this
    const make = (doc: Doc) =>
      doc.transact(() => {
        doc.getText().applyDelta(change.ops)
        for (const [name, value] of Object.entries(facts)) doc.getMap('facts').set(name, value)
      })
    this.#doc.clientID = nameOf(this.#contentOf(change, facts, make), time)
    make(this.#doc)
    return this
  }

  /** The same for two changes that are the same behind the same words, and for no others. */
  #contentOf(change: Delta, facts: ChosenFields, make: (doc: Doc) => void): string | Uint8Array {
    if (change.ops.length === 0) {
      return `${JSON.stringify(facts)} ${Buffer.from(encodeStateVector(this.#doc)).toString('hex')}`
    }
    const trial = new EntryHistory(this.kept).#doc
    trial.clientID = 0
    let content: Uint8Array = new Uint8Array()
    trial.once('update', (update: Uint8Array) => {
      content = update
    })
    make(trial)
    return content
  }
}

function readable<Value>(read: () => Value): Value | undefined {
  try {
    return read()
  } catch {
    return undefined
  }
}

const begin = Date.UTC(2020, 0)
const mostSeconds = 2 ** 31

/** A number that grows with time: at the same place earlier words stand before later ones, and the later choice counts. */
function nameOf(change: string | Uint8Array, time: number): number {
  const seconds = Math.min(Math.max(0, Math.floor((time - begin) / 1000)), mostSeconds - 1)
  return seconds * 2 ** 22 + (createHash('sha256').update(change).digest().readUInt32BE() >>> 10)
}
