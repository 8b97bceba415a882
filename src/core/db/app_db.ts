import { basename } from 'node:path'
import pLimit from 'p-limit'
import { type DiaryCommentCompanion, diaryComment } from '#common/tables/diary_comment.ts'
import { type DiaryMediaTableCompanion, diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { type DiaryPieceCompanion, diaryPiece } from '#common/tables/diary_piece.ts'
import { type DiaryPieceTagRelCompanion, diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { type DiaryTagCompanion, diaryTag } from '#common/tables/diary_tag.ts'
import { type DiaryTemplateCompanion, diaryTemplate } from '#common/tables/diary_template.ts'
import { type DiaryThemeCompanion, diaryTheme } from '#common/tables/diary_theme.ts'
import { createDiaryCommentDao } from './comments/diary_comment_dao.ts'
import { createDiaryPieceDao } from './entries/diary_piece_dao.ts'
import { createDiaryMediaDao } from './media/diary_media_dao.ts'
import { detectRestoredBackup } from './merge/detect_restored_backup.ts'
import { mergeDiary } from './merge/merge_diary.ts'
import { rejectViewsAndTriggers, sanitizeSnapshot } from './merge/sanitize_snapshot.ts'
import { migrate, migrateCopy, schemaVersion, storedVersion } from './schema.ts'
import { TableStore } from './table_store.ts'
import { createDiaryTagDao } from './tags/diary_tag_dao.ts'
import { createDiaryTagRelDao } from './tags/diary_tag_rel_dao.ts'
import { createDiaryTemplateDao } from './templates/diary_template_dao.ts'
import { createDiaryThemeDao } from './themes/diary_theme_dao.ts'

/** Rows of any tables, as an import makes them and as another device's diary brings them. */
export interface AllRows {
  readonly diaries?: readonly DiaryPieceCompanion[]
  readonly rels?: readonly DiaryPieceTagRelCompanion[]
  readonly tags?: readonly DiaryTagCompanion[]
  readonly templates?: readonly DiaryTemplateCompanion[]
  readonly themes?: readonly DiaryThemeCompanion[]
  readonly comments?: readonly DiaryCommentCompanion[]
  readonly medias?: readonly DiaryMediaTableCompanion[]
}

/**
 * The diary's database: one SQLite file with everything that the person has written.
 *
 * What a person does stands in the data access objects, which the page calls by the same names. The core itself also
 * works with rows: it reads and writes them (`rows`, `row`, `insert`, `upsert`, `replace`, `update`), writes many at once
 * (`add`), takes over another device's diary (`merge`), takes plain SQL (`all`, `get`, `run`) and joins what belongs together (`transaction`).
 */
export class AppDb extends TableStore {
  readonly diaryPieceDao = createDiaryPieceDao(this)
  readonly diaryMediaDao = createDiaryMediaDao(this)
  readonly diaryCommentDao = createDiaryCommentDao(this)
  readonly diaryTagDao = createDiaryTagDao(this)
  readonly diaryTagRelDao = createDiaryTagRelDao(this)
  readonly diaryTemplateDao = createDiaryTemplateDao(this)
  readonly diaryThemeDao = createDiaryThemeDao(this)

  /** Devices may be heard of by the cloud and by the network of the house at once. */
  readonly #oneMerge = pLimit(1)

  /** Creates the file, or brings it up to date. When it can do neither, the file stays as it was. */
  static open(path: string, onUpgraded = () => {}): AppDb {
    let task = `open ${basename(path)}`
    let db: AppDb | undefined
    try {
      db = new AppDb(path)
      const version = storedVersion(db)
      const isOther = version !== 0 && version !== schemaVersion
      if (isOther) task = `upgrade ${basename(path)} from version ${version}`
      migrate(db)
      detectRestoredBackup(db)
      if (isOther) onUpgraded()
      return db
    } catch (error) {
      db?.close()
      throw new Error(`Could not ${task}: ${(error as Error).message}`, { cause: error })
    }
  }

  /** For a copy of another device's diary, which is thrown away soon. Nothing of it comes into this one in any other way. */
  static async openCopy(path: string): Promise<AppDb> {
    const db = new AppDb(path)
    try {
      rejectViewsAndTriggers(db)
      // Nobody needs it after a power cut.
      db.run('PRAGMA synchronous = OFF')
      // An index that doesn't fit to its rows would pass for a bad spot of this diary as soon as both are compared.
      db.run('REINDEX')
      await migrateCopy(db)
      await sanitizeSnapshot(db)
      return db
    } catch (error) {
      db.close()
      throw error
    }
  }

  /** Writes all rows over whatever is stored, or none of them. Columns that a row leaves out stay. */
  add({
    diaries = [],
    rels = [],
    tags = [],
    templates = [],
    themes = [],
    comments = [],
    medias = [],
  }: AllRows): void {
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

  /** Takes over from another device's diary whatever is newer there. `onPart` is called after each change. */
  async merge(other: AppDb, onPart?: () => void): Promise<void> {
    await this.#oneMerge(() => mergeDiary(this, other, onPart))
  }
}
