import { searchableTextOf } from '#common/body/word_count_and_searchable_text.ts'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import type { DiaryPieceData } from '#common/tables/entry_table.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { normalizeForSearch } from './search_words.ts'

type SearchedEntry = Pick<DiaryPieceData, 'id' | 'event' | 'location' | 'mood' | 'updateTime'>

/**
 * SQL that creates a temporary table with the ids of entries that this connection has changed. The table isn't stored in the
 * database file.
 */
const createChangeTable = [
  'CREATE TEMP TABLE IF NOT EXISTS changed_words (id TEXT)',
  `CREATE TEMP TRIGGER IF NOT EXISTS new_words AFTER INSERT ON main.vomo_diary_piece
   BEGIN INSERT INTO changed_words VALUES (NEW.id); END`,
  `CREATE TEMP TRIGGER IF NOT EXISTS other_words AFTER UPDATE OF event, location, mood ON main.vomo_diary_piece
   BEGIN INSERT INTO changed_words VALUES (NEW.id); END`,
]

/**
 * Keeps the text of each entry in memory for searching, without markup and normalized for comparison. Parsing an entry costs
 * far more than searching its text, so each entry is parsed once, and again after a change.
 */
export class InMemorySearchIndex {
  readonly #db: TableStore
  readonly #textOf = new Map<string, string>()
  /** Update time that each entry had when its text was parsed. */
  readonly #timeOf = new Map<string, number>()
  #version: unknown

  constructor(db: TableStore) {
    this.#db = db
  }

  /** Returns the ids of entries that contain every word, including deleted entries. */
  find(words: readonly string[]): string[] {
    this.update()
    return [...this.#textOf].flatMap(([id, text]) => (words.every((word) => text.includes(word)) ? id : []))
  }

  update(): void {
    // `data_version` changes when another connection has written to the database. The table `changed_words` doesn't contain
    // such changes.
    const version = this.#db.get<{ data_version: number }>('PRAGMA data_version')?.data_version
    const isUnchanged = version === this.#version
    if (!isUnchanged) for (const statement of createChangeTable) this.#db.run(statement)

    const changedEntries = this.#db.all<SearchedEntry>(
      // Other programs may store texts as blobs, so they are converted.
      `SELECT id, CAST(event AS TEXT) AS event, CAST(location AS TEXT) AS location, CAST(mood AS TEXT) AS mood,
        update_time AS updateTime
      FROM vomo_diary_piece WHERE id IN (SELECT id FROM changed_words) OR id ${inJsonArray}`,
      JSON.stringify(isUnchanged ? [] : this.#changedByOthers()),
    )
    for (const { id, event, location, mood, updateTime } of changedEntries) {
      const texts = [searchableTextOf(event), location, DiaryMood.isEmoji(mood) ? mood : '']
      this.#textOf.set(id, normalizeForSearch(texts.join('\n')))
      this.#timeOf.set(id, updateTime)
    }
    this.#db.run('DELETE FROM changed_words')
    this.#version = version
  }

  /**
   * Returns the ids of entries that other connections have changed, found by their update times. A bulk import in a worker
   * thread writes again and again while the user searches, so parsing all entries each time would be slow.
   */
  #changedByOthers(): string[] {
    const all = this.#db.all<SearchedEntry>('SELECT id, update_time AS updateTime FROM vomo_diary_piece')
    return all.flatMap(({ id, updateTime }) => (this.#timeOf.get(id) === updateTime ? [] : id))
  }
}
