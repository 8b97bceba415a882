import { createHash } from 'node:crypto'
import Delta from 'quill-delta'
import { applyUpdate, Doc, decodeStateVector, encodeStateAsUpdate, encodeStateVector } from 'yjs'
import { betweenWords } from '#common/body/between_words.ts'
import { changeByWords } from '#common/body/change_by_words.ts'
import { EditorBody } from '#common/body/editor_body.ts'
import type { Millis } from '#common/time/millis.ts'

/**
 * How the text of an entry has come to be: every word knows what it was written behind. By it devices join their texts in
 * any order and as often as they like, and all come to the same one.
 *
 * Each change bears a name that is made of its content alone. Two devices that make the same one, as when both take a text
 * over from a version of the diary that keeps no history, have made one change and not two.
 */
export class TextHistory {
  readonly #doc: Doc

  private constructor(kept?: Uint8Array) {
    this.#doc = new Doc()
    if (kept) applyUpdate(this.#doc, kept)
  }

  static open = (kept: Uint8Array): TextHistory => new TextHistory(kept)

  /** Of a text that nobody has changed since other devices could hear of it. */
  static begin(body: string): TextHistory {
    return new TextHistory().#change(EditorBody.open(body), 0)
  }

  get kept(): Uint8Array {
    return encodeStateAsUpdate(this.#doc)
  }

  get document(): Delta {
    return new Delta(this.#doc.getText().toDelta())
  }

  /** Whether the two have begun with the same text. */
  isOfOne(other: TextHistory): boolean {
    const [own, others] = [this, other].map((history) => decodeStateVector(encodeStateVector(history.#doc)))
    return [...(own ?? [])].some(([name]) => others?.has(name))
  }

  /** Goes on to what the text says by now. */
  write(body: string, time: Millis): this {
    return this.#change(changeByWords(this.document, EditorBody.open(body)), time)
  }

  /** With what has been written elsewhere. */
  join(other: TextHistory): TextHistory {
    const [kept, others] = [this.kept, other.kept]
    const change = this.#take(others)
    const all = Buffer.from(this.kept)
    if (all.equals(kept)) return this
    if (all.equals(others)) return other
    return this.#change(betweenWords(this.document, other.#take(kept), change), 0)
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

  #change(change: Delta, time: number): this {
    if (change.ops.length === 0) return this
    const trial = new TextHistory(this.kept).#doc
    trial.clientID = 0
    trial.once('update', (update: Uint8Array) => {
      this.#doc.clientID = nameOf(update, time)
    })
    trial.getText().applyDelta(change.ops)
    this.#doc.getText().applyDelta(change.ops)
    return this
  }
}

const begin = Date.UTC(2020, 0)
const mostSeconds = 2 ** 31

/** What was written earlier at the same place stands before what was written later. */
function nameOf(change: Uint8Array, time: number): number {
  const seconds = Math.min(Math.max(0, Math.floor((time - begin) / 1000)), mostSeconds - 1)
  return seconds * 2 ** 22 + (createHash('sha256').update(change).digest().readUInt32BE() >>> 10)
}
