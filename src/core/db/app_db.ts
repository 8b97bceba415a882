import { basename } from 'node:path'
import { Logger } from '#common/logging/logger.ts'
import { type DiaryCommentCompanion, diaryComment } from '#common/tables/diary_comment.ts'
import { type DiaryMediaTableCompanion, diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { type DiaryPieceCompanion, type DiaryPieceData, diaryPiece } from '#common/tables/diary_piece.ts'
import { type DiaryPieceTagRelCompanion, diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { type DiaryTagCompanion, diaryTag } from '#common/tables/diary_tag.ts'
import { type DiaryTemplateCompanion, diaryTemplate } from '#common/tables/diary_template.ts'
import { type DiaryThemeCompanion, diaryTheme } from '#common/tables/diary_theme.ts'
import type { Millis } from '#common/time/millis.ts'
import { createDiaryCommentDao } from './comments/diary_comment_dao.ts'
import { createDiaryPieceDao } from './entries/diary_piece_dao.ts'
import { bringHome, moveDiary } from './entries/move_diary.ts'
import { createDiaryMediaDao } from './media/diary_media_dao.ts'
import { bringUpToDate, schemaVersion, storedVersion } from './schema.ts'
import { TableStore } from './table_store.ts'
import { createDiaryTagDao } from './tags/diary_tag_dao.ts'
import { createDiaryTagRelDao } from './tags/diary_tag_rel_dao.ts'
import { createDiaryTemplateDao } from './templates/diary_template_dao.ts'
import { createDiaryThemeDao } from './themes/diary_theme_dao.ts'

/** Rows of every table, as another device's diary brings them. */
export interface AllRows {
  readonly diaries: readonly DiaryPieceCompanion[]
  readonly rels: readonly DiaryPieceTagRelCompanion[]
  readonly tags: readonly DiaryTagCompanion[]
  readonly templates: readonly DiaryTemplateCompanion[]
  readonly themes: readonly DiaryThemeCompanion[]
  readonly comments: readonly DiaryCommentCompanion[]
  readonly medias: readonly DiaryMediaTableCompanion[]
}

/**
 * The diary's database: one SQLite file with everything that the person has written.
 *
 * It reads and writes rows by itself (`rows`, `row`, `insert`, `upsert`, `replace`, `update`), takes plain SQL (`all`,
 * `get`, `run`) and joins what belongs together (`transaction`). What the diary asks of one kind of thing stands in a
 * data access object, which the page calls by the same name.
 */
export class AppDb extends TableStore {
  readonly diaryPieceDao = createDiaryPieceDao(this)
  readonly diaryMediaDao = createDiaryMediaDao(this)
  readonly diaryCommentDao = createDiaryCommentDao(this)
  readonly diaryTagDao = createDiaryTagDao(this)
  readonly diaryTagRelDao = createDiaryTagRelDao(this)
  readonly diaryTemplateDao = createDiaryTemplateDao(this)
  readonly diaryThemeDao = createDiaryThemeDao(this)

  /** Creates the file, or brings it up to date. When it can do neither, the file stays as it was. */
  static open(path: string, onUpgraded = () => {}): AppDb {
    let task = `open ${basename(path)}`
    let db: AppDb | undefined
    try {
      db = new AppDb(path)
      const version = storedVersion(db)
      const isOther = version !== 0 && version !== schemaVersion
      if (isOther) {
        task = `upgrade ${basename(path)} from version ${version}`
        new Logger('AppDb').fine(`onUpgrade from = ${version} to = ${schemaVersion}`)
      }
      bringUpToDate(db)
      if (isOther) onUpgraded()
      return db
    } catch (error) {
      db?.close()
      const { code, message } = error as NodeJS.ErrnoException
      // Not even a note for other connections found room.
      const reason = code === 'SQLITE_IOERR_SHMSIZE' ? 'database or disk is full' : message
      throw new Error(`Could not ${task}: ${reason}`, { cause: error })
    }
  }

  /** These five answer what is deleted too. */
  getAllDiary = () => this.rows(diaryPiece)
  getAllRel = () => this.rows(diaryPieceTagRel)
  getAllTag = () => this.rows(diaryTag)
  getAllTemplate = () => this.rows(diaryTemplate)
  getAllTheme = () => this.rows(diaryTheme)

  getAllDiaryPieces = () => this.rows(diaryPiece, 'WHERE deleted = 0')

  /** Writes all rows over whatever is stored, or none of them. */
  add({ diaries, rels, tags, templates, themes, comments, medias }: AllRows): void {
    this.transaction(() => {
      for (const row of diaries) {
        bringHome(this, row)
        this.upsert(diaryPiece, row)
      }
      for (const row of rels) this.upsert(diaryPieceTagRel, row)
      for (const row of tags) this.insertOrReplace(diaryTag, row)
      for (const row of templates) this.insertOrReplace(diaryTemplate, row)
      for (const row of themes) this.upsert(diaryTheme, row)
      for (const row of comments) this.upsert(diaryComment, row)
      for (const row of medias) this.upsert(diaryMediaTable, row)
    })
  }

  /** Answers whether there was an entry to replace. */
  updateDiaryPiece(row: DiaryPieceData): boolean {
    return this.transaction(() => {
      bringHome(this, row)
      return this.replace(diaryPiece, row)
    })
  }

  /** Puts entries with all that belongs to them into the recycle bin, or takes them out as they went in. */
  markDiariesDeleted(ids: readonly string[], deleted: boolean, time: Millis): void {
    this.transaction(() => {
      for (const id of ids) moveDiary(this, id, deleted ? 'bin' : 'home', time)
    })
  }
}
