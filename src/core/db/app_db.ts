import { basename } from 'node:path'
import pLimit from 'p-limit'
import { type DiaryCommentCompanion, diaryComment } from '#common/tables/comment_table.ts'
import { type DiaryPieceCompanion, diaryPiece } from '#common/tables/entry_table.ts'
import { type DiaryPieceTagRelCompanion, diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { type DiaryMediaTableCompanion, diaryMediaTable } from '#common/tables/media_table.ts'
import { type DiaryTagCompanion, diaryTag } from '#common/tables/tag_table.ts'
import { type DiaryTemplateCompanion, diaryTemplate } from '#common/tables/template_table.ts'
import { type DiaryThemeCompanion, diaryTheme } from '#common/tables/theme_table.ts'
import { createCommentDao } from './comments/comment_dao.ts'
import { createEntryDao } from './entries/entry_dao.ts'
import { createMediaDao } from './media/media_dao.ts'
import { detectRestoredBackup } from './merge/detect_restored_backup.ts'
import { mergeDatabase } from './merge/merge_database.ts'
import { rejectCodeInSchema, sanitizeSnapshot } from './merge/sanitize_snapshot.ts'
import { migrate, migrateCopy, schemaVersion, storedSchemaVersion } from './schema.ts'
import { TableStore } from './table_store.ts'
import { createTagDao } from './tags/tag_dao.ts'
import { createTagRelDao } from './tags/tag_rel_dao.ts'
import { createTemplateDao } from './templates/template_dao.ts'
import { createThemeDao } from './themes/theme_dao.ts'

/** Rows for several tables of the database, as an import creates them or as they are read from another device's database. */
export interface RowsByTable {
  readonly diaries?: readonly DiaryPieceCompanion[]
  readonly rels?: readonly DiaryPieceTagRelCompanion[]
  readonly tags?: readonly DiaryTagCompanion[]
  readonly templates?: readonly DiaryTemplateCompanion[]
  readonly themes?: readonly DiaryThemeCompanion[]
  readonly comments?: readonly DiaryCommentCompanion[]
  readonly medias?: readonly DiaryMediaTableCompanion[]
}

/**
 * The diary's database: one SQLite file with everything that the user has written.
 *
 * The data access objects, such as `diaryPieceDao`, have a method for each action of the user, and the page calls them by the
 * same names. Code in the core can also work with rows (`rows`, `row`, `insert`, `upsert`, `replace`, `update`, and `add` for
 * many at once) and with plain SQL (`all`, `get`, `run`). `transaction` makes several writes atomic, and `merge` copies changes
 * from another device's database.
 */
export class AppDb extends TableStore {
  readonly diaryPieceDao = createEntryDao(this)
  readonly diaryMediaDao = createMediaDao(this)
  readonly diaryCommentDao = createCommentDao(this)
  readonly diaryTagDao = createTagDao(this)
  readonly diaryTagRelDao = createTagRelDao(this)
  readonly diaryTemplateDao = createTemplateDao(this)
  readonly diaryThemeDao = createThemeDao(this)

  /**
   * Merges of other devices' databases run one at a time. Two can start together, one from the cloud and one from the local
   * network.
   */
  readonly #mergeLimit = pLimit(1)

  /**
   * Opens the database file. Creates a missing file, and migrates an existing one to the current schema. If that fails, the
   * file stays unchanged.
   */
  static open(path: string, onUpgraded = () => {}): AppDb {
    let task = `open ${basename(path)}`
    let db: AppDb | undefined
    try {
      db = new AppDb(path)
      const version = storedSchemaVersion(db)
      const needsUpgrade = version !== 0 && version !== schemaVersion
      if (needsUpgrade) task = `upgrade ${basename(path)} from version ${version}`
      migrate(db)
      detectRestoredBackup(db)
      if (needsUpgrade) onUpgraded()
      return db
    } catch (error) {
      db?.close()
      throw new Error(`Could not ${task}: ${(error as Error).message}`, { cause: error })
    }
  }

  /**
   * Opens a temporary copy of another device's database. All data from other devices must be opened by this method, because it
   * checks and repairs the data.
   */
  static async openCopy(path: string): Promise<AppDb> {
    const db = new AppDb(path)
    try {
      rejectCodeInSchema(db)
      // The temporary copy needn't survive a power cut, so SQLite doesn't wait for fsync.
      db.run('PRAGMA synchronous = OFF')
      // An index in another device's file may not match its rows. SQLite would report that during the merge as corruption of
      // our own database.
      db.run('REINDEX')
      await migrateCopy(db)
      await sanitizeSnapshot(db)
      return db
    } catch (error) {
      db.close()
      throw error
    }
  }

  /**
   * Writes all rows over the stored ones with the same keys, or none if one fails. A tag or a template is replaced as a whole;
   * other stored rows keep the columns that the new row leaves out.
   */
  add({
    diaries = [],
    rels = [],
    tags = [],
    templates = [],
    themes = [],
    comments = [],
    medias = [],
  }: RowsByTable): void {
    this.transaction(() => {
      for (const row of diaries) this.upsert(diaryPiece, row)
      for (const row of rels) this.upsert(diaryPieceTagRel, row)
      for (const row of tags) this.insertOrReplace(diaryTag, row)
      for (const row of templates) this.insertOrReplace(diaryTemplate, row)
      for (const row of themes) this.upsert(diaryTheme, row)
      for (const row of comments) this.upsert(diaryComment, row)
      for (const row of medias) this.upsert(diaryMediaTable, row)
    })
  }

  /** Merges the newer rows of another device's database into this one. Calls `onBatch` after each transaction. */
  async merge(other: AppDb, onBatch?: () => void): Promise<void> {
    await this.#mergeLimit(() => mergeDatabase(this, other, onBatch))
  }
}
