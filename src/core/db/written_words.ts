import { EntryBody } from '../../common/body/entry_body.ts'
import { DiaryMood } from '../../common/records/diary_mood.ts'
import type { DiaryPieceData } from '../../common/tables/diary_piece.ts'
import { comparable } from './search_words.ts'
import type { TableStore } from './table_store.ts'

type Written = Pick<DiaryPieceData, 'id' | 'event' | 'location' | 'mood'>

const forget = 'BEGIN DELETE FROM written_words WHERE id = NEW.id; END'

const empty = [
  // Nobody's words go into the system's folder for temporary files.
  'PRAGMA temp_store = MEMORY',
  'DROP TABLE IF EXISTS temp.written_words',
  'CREATE TEMP TABLE written_words (id TEXT PRIMARY KEY, words TEXT)',
  `CREATE TEMP TRIGGER IF NOT EXISTS new_words AFTER INSERT ON main.vomo_diary_piece ${forget}`,
  `CREATE TEMP TRIGGER IF NOT EXISTS other_words AFTER UPDATE OF event, location, mood ON main.vomo_diary_piece ${forget}`,
]

/**
 * The table `written_words` has what the person wrote in each entry, without the markup, ready to be compared. Taking
 * all bodies apart anew would cost every search more than the search itself.
 *
 * It belongs to the connection, and the file knows nothing of it. An entry without a row there is read before the next
 * search; whatever writes to an entry takes its row away.
 */
export class WrittenWords {
  readonly #db: TableStore
  #version: unknown

  constructor(db: TableStore) {
    this.#db = db
  }

  bringUpToDate(): void {
    // It changes when somebody else has written to the file. Triggers see only what this connection does.
    const version = this.#db.get<{ data_version: number }>('PRAGMA data_version')?.data_version
    if (version !== this.#version) for (const statement of empty) this.#db.run(statement)
    this.#version = version

    const unread = this.#db.all<Written>(
      'SELECT id, event, location, mood FROM vomo_diary_piece WHERE id NOT IN (SELECT id FROM written_words)',
    )
    for (const { id, event, location, mood } of unread) {
      const texts = [EntryBody.writtenText(event), location, DiaryMood.isEmoji(mood) ? mood : '']
      this.#db.run('INSERT INTO written_words VALUES (?, ?)', id, comparable(texts.join('\n')))
    }
  }
}
