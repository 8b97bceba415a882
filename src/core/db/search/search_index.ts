import { EntryBody } from '#common/body/entry_body.ts'
import { DiaryMood } from '#common/records/entries/diary_mood.ts'
import type { DiaryPieceData } from '#common/tables/diary_piece.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { normalizeForSearch } from './search_words.ts'

type Written = Pick<DiaryPieceData, 'id' | 'event' | 'location' | 'mood' | 'updateTime'>

/** A list of the entries that this connection has written to. The file knows nothing of it. */
const beginList = [
  'CREATE TEMP TABLE IF NOT EXISTS changed_words (id TEXT)',
  `CREATE TEMP TRIGGER IF NOT EXISTS new_words AFTER INSERT ON main.vomo_diary_piece
   BEGIN INSERT INTO changed_words VALUES (NEW.id); END`,
  `CREATE TEMP TRIGGER IF NOT EXISTS other_words AFTER UPDATE OF event, location, mood ON main.vomo_diary_piece
   BEGIN INSERT INTO changed_words VALUES (NEW.id); END`,
]

/**
 * What the person wrote in each entry, without the markup and ready to be compared. Taking all bodies apart costs far
 * more than looking through the words, so each is read once, and again when it has changed.
 */
export class SearchIndex {
  readonly #db: TableStore
  readonly #wordsOf = new Map<string, string>()
  /** When each was changed before it was read. */
  readonly #timeOf = new Map<string, number>()
  #version: unknown

  constructor(db: TableStore) {
    this.#db = db
  }

  /** The ids of the entries that hold every word, deleted ones too. */
  find(words: readonly string[]): string[] {
    this.bringUpToDate()
    return [...this.#wordsOf].flatMap(([id, text]) => (words.every((word) => text.includes(word)) ? id : []))
  }

  bringUpToDate(): void {
    // It changes when somebody else has written to the file, which no list tells.
    const version = this.#db.get<{ data_version: number }>('PRAGMA data_version')?.data_version
    const isKnown = version === this.#version
    if (!isKnown) for (const statement of beginList) this.#db.run(statement)

    const unread = this.#db.all<Written>(
      // Other programs leave texts as bytes.
      `SELECT id, CAST(event AS TEXT) AS event, CAST(location AS TEXT) AS location, CAST(mood AS TEXT) AS mood,
        update_time AS updateTime
      FROM vomo_diary_piece WHERE id IN (SELECT id FROM changed_words) OR id ${inJsonArray}`,
      JSON.stringify(isKnown ? [] : this.#changedByOthers()),
    )
    for (const { id, event, location, mood, updateTime } of unread) {
      const texts = [EntryBody.writtenText(event), location, DiaryMood.isEmoji(mood) ? mood : '']
      this.#wordsOf.set(id, normalizeForSearch(texts.join('\n')))
      this.#timeOf.set(id, updateTime)
    }
    this.#db.run('DELETE FROM changed_words')
    this.#version = version
  }

  /** An import in a thread writes again and again while somebody searches: what has the same time is known. */
  #changedByOthers(): string[] {
    const all = this.#db.all<Written>('SELECT id, update_time AS updateTime FROM vomo_diary_piece')
    return all.flatMap(({ id, updateTime }) => (this.#timeOf.get(id) === updateTime ? [] : id))
  }
}
