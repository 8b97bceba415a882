import { createHash } from 'node:crypto'
import Delta from 'quill-delta'
import {
  applyUpdate,
  createSnapshot,
  Doc,
  decodeStateVector,
  encodeStateAsUpdate,
  encodeStateVector,
  encodeStateVectorFromUpdate,
  snapshot,
} from 'yjs'
import { separateMergedWords } from '#common/body/concurrent_edits/separate_merged_words.ts'
import { EditorBodyCodec } from '#common/body/editor_body_codec.ts'
import { wordDiff } from '#common/body/word_diff.ts'
import type { Instant } from '#common/time/instant.ts'
import { type EntryProperties, toValidProperties } from './entry_properties.ts'

/**
 * Edit history of an entry or a comment: a Yjs document, which is a CRDT. It records after which words each word was written,
 * and when a mood or a place was chosen. Devices can merge their histories in any order and repeatedly, and all get the same
 * result.
 *
 * The client id of each change is a hash of its content. So if two devices record the same change independently, it is merged
 * as one and not inserted twice. This happens when both receive an entry from an app version without histories.
 */
export class CrdtTextHistory {
  readonly #doc: Doc

  private constructor(encoded?: Uint8Array) {
    this.#doc = new Doc()
    if (encoded) applyUpdate(this.#doc, encoded)
  }

  /**
   * Opens the stored edit history of an entry. If there is none, or it is damaged, starts a new one with the text `body`,
   * because an error here would stop every sync.
   */
  static open(encoded: Uint8Array | null, body: string): CrdtTextHistory {
    return (encoded && tryRead(() => new CrdtTextHistory(encoded))) ?? CrdtTextHistory.start(body)
  }

  /** Starts an edit history with a text that wasn't changed yet since other devices could receive it. */
  static start(body: string): CrdtTextHistory {
    const history = new CrdtTextHistory()
    history.#doc.clientID = clientIdOf(body, 0)
    history.#doc.getText().applyDelta(EditorBodyCodec.decode(body).ops)
    return history
  }

  /** Whether a stored edit history started with this text. */
  static hasStartedWith = (encoded: Uint8Array, body: string): boolean =>
    tryRead(() => decodeStateVector(encodeStateVectorFromUpdate(encoded)))?.has(clientIdOf(body, 0)) ?? false

  get encoded(): Uint8Array {
    return encodeStateAsUpdate(this.#doc)
  }

  get document(): Delta {
    return new Delta(this.#doc.getText().toDelta())
  }

  /** The text with which the edit history started, without the words that were deleted since. */
  get originalText(): Delta {
    const { ds, sv } = snapshot(this.#doc)
    // Only the start has the time 0 in its client id, and small corrections by merges, such as spaces between words.
    const original = [...sv].filter(([clientId]) => clientId < hashCount)
    return new Delta(this.#doc.getText().toDelta(createSnapshot(ds, new Map(original))))
  }

  /** Properties of the entry, such as its mood, that have changed since the edit history started. */
  get properties(): EntryProperties {
    return toValidProperties(this.#doc.getMap('facts').toJSON())
  }

  /** Whether both edit histories started with the same text. */
  hasCommonStart(other: CrdtTextHistory): boolean {
    const [own, others] = [this, other].map((history) => decodeStateVector(encodeStateVector(history.#doc)))
    return [...(own ?? [])].some(([name]) => others?.has(name))
  }

  /**
   * Adds the changes to the edit history that lead to the text `body` and the given properties. `known` are the properties with
   * which the history started.
   */
  record(body: string, properties: EntryProperties, known: EntryProperties, time: Instant): this {
    const before = { ...known, ...this.properties }
    const changes = Object.entries(properties).filter(
      ([name, value]) => name in before && before[name] !== value,
    )
    const change = wordDiff(this.document, EditorBodyCodec.decode(body))
    return this.#applyChange(change, Object.fromEntries(changes), time)
  }

  /** Merges the edit history that another device has of the same entry into this one. */
  merge(other: CrdtTextHistory): CrdtTextHistory {
    const [encoded, others] = [this.encoded, other.encoded]
    const change = this.#applyUpdate(others)
    const all = Buffer.from(this.encoded)
    if (all.equals(encoded)) return this
    if (all.equals(others)) return other
    if (change.ops.length === 0) return this
    return this.#applyChange(separateMergedWords(this.document, other.#applyUpdate(encoded), change), {}, 0)
  }

  #applyUpdate(encoded: Uint8Array): Delta {
    let change = new Delta()
    const text = this.#doc.getText()
    const onChange = ({ delta }: { delta: unknown }) => {
      change = change.compose(new Delta(delta as Delta['ops']))
    }
    text.observe(onChange)
    applyUpdate(this.#doc, encoded)
    text.unobserve(onChange)
    return change
  }

  #applyChange(change: Delta, properties: EntryProperties, time: number): this {
    if (change.ops.length === 0 && Object.keys(properties).length === 0) return this
    const apply = (doc: Doc) =>
      doc.transact(() => {
        doc.getText().applyDelta(change.ops)
        for (const [name, value] of Object.entries(properties)) doc.getMap('facts').set(name, value)
      })
    this.#doc.clientID = clientIdOf(this.#contentOfChange(change, properties, apply), time)
    apply(this.#doc)
    return this
  }

  /**
   * Returns the input for the hash of a change. It is equal if two devices make the same change at the same place, and
   * different otherwise.
   */
  #contentOfChange(
    change: Delta,
    properties: EntryProperties,
    apply: (doc: Doc) => void,
  ): string | Uint8Array {
    if (change.ops.length === 0) {
      return `${JSON.stringify(properties)} ${Buffer.from(encodeStateVector(this.#doc)).toString('hex')}`
    }
    const trial = new CrdtTextHistory(this.encoded).#doc
    trial.clientID = 0
    let content: Uint8Array = new Uint8Array()
    trial.once('update', (update: Uint8Array) => {
      content = update
    })
    apply(trial)
    return content
  }
}

function tryRead<Value>(read: () => Value): Value | undefined {
  try {
    return read()
  } catch {
    return undefined
  }
}

const start = Date.UTC(2020, 0)
const maxSeconds = 2 ** 31
const hashCount = 2 ** 22

/**
 * Returns the Yjs client id for a change: the time in seconds, then 22 bits of the change's hash. Yjs sorts by client id, so of
 * two texts at the same place the earlier one comes first, and of two values for the same property the later one wins.
 */
function clientIdOf(change: string | Uint8Array, time: number): number {
  const seconds = Math.min(Math.max(0, Math.floor((time - start) / 1000)), maxSeconds - 1)
  return seconds * hashCount + (createHash('sha256').update(change).digest().readUInt32BE() >>> 10)
}
