/*
 * Pins what follows from the column definitions: the SQL that creates the tables, the conversion
 * of rows to and from JSON, and the errors of `validateIntegrity`. The tests build on a complete
 * entry row and vary it through spread copies, so that no test changes it for another.
 */
import { expect, test } from 'vitest'
import type { Instant } from '#common/time/instant.ts'
import { allSchemaEntities } from './all_schema_entities.ts'
import { validateIntegrity } from './check_required_columns.ts'
import { DiaryPieceData, diaryPiece } from './entry_table.ts'
import { diaryMediaTable } from './media_table.ts'
import { createTableSql } from './table.ts'
import { DiaryTagData } from './tag_table.ts'

/**
 * Needs every field of the row, even a nullable one: a missing nullable field is read as null, and
 * the comparison with `piece` would fail.
 */
const piece = {
  id: 'a',
  event: '',
  thought: '',
  image: '',
  date: 0,
  time: 0,
  mood: '',
  weather: '',
  location: '',
  extra: '',
  festival: '',
  blur: false,
  star: 3,
  isCapsule: false,
  deleted: false,
  deletedTime: 0,
  createTime: 1,
  updateTime: 1,
  wordCount: 0,
  imageCount: 0,
  thoughtCount: 0,
}

test('creates columns exactly as other app versions do', () => {
  const sql = allSchemaEntities.map(createTableSql).join('\n')
  // Each fragment also fixes names, defaults and the order of neighbouring columns: `isCapsule`
  // becomes "is_capsule" and directly follows "star".
  for (const column of [
    '("id" TEXT NOT NULL, "event" TEXT NOT NULL,',
    `"festival" TEXT NOT NULL DEFAULT '', "blur" INTEGER NOT NULL CHECK ("blur" IN (0, 1)),`,
    '"star" REAL NOT NULL DEFAULT 0.0, "is_capsule" INTEGER NOT NULL DEFAULT 0 CHECK ("is_capsule" IN (0, 1)),',
    '"parent_tag_id" TEXT NULL REFERENCES vomo_diary_tag (id), "pin_position" INTEGER NOT NULL DEFAULT 0,',
    '"deleted_time" INTEGER NULL DEFAULT 0, "latest_used_time" INTEGER NULL DEFAULT 0, PRIMARY KEY ("id"))',
    '"update_time" INTEGER NOT NULL, PRIMARY KEY ("path"))',
  ]) {
    expect(sql).toContain(column)
  }
})

test('converts a row to JSON and back, and rejects an incomplete one', () => {
  // The unknown field `scent` must be dropped, or the row would differ from `piece`.
  const row = DiaryPieceData.fromJson({ ...piece, scent: 'pine' })
  expect(row).toEqual(piece)
  expect(DiaryPieceData.fromJson(DiaryPieceData.toJson(row))).toEqual(row)
  const { thoughtCount, ...incomplete } = piece
  expect(() => DiaryPieceData.fromJson(incomplete)).toThrow('thoughtCount')
  // Booleans are 0 or 1 in SQL, but JSON needs real ones.
  expect(() => DiaryPieceData.fromJson({ ...piece, blur: 0 })).toThrow('blur')

  const tag = {
    id: 'a',
    tag: '冬天',
    pinPosition: 0,
    deleted: false,
    archived: false,
    createTime: 1,
    updateTime: 1,
  }
  // Absent nullable fields become null, even `deletedTime`, whose column has the default 0.
  // `toCompanion` then drops these nulls, which leaves the original fields.
  const read = DiaryTagData.fromJson({ ...tag, color: 0 })
  expect(read).toMatchObject({ parentTagId: null, deletedTime: null })
  expect(DiaryTagData.toCompanion(read)).toEqual({ ...tag, color: 0 })
})

test('lists all errors of an invalid row, but not its text', () => {
  // The cast gets a null past the compiler.
  const companion = { id: 'a', event: 'My secret', mood: null as unknown as string, updateTime: 1 as Instant }
  const errorOf = (isInserting: boolean) => {
    try {
      validateIntegrity(diaryPiece, companion, isInserting)
      return ''
    } catch (error) {
      return (error as Error).message
    }
  }
  const nullError =
    "• mood: This column is not nullable and doesn't have a default value. Null fields thus can't be inserted.\n"
  expect(errorOf(false)).toMatch(
    /^Sorry, DiaryPieceCompanion\(id: Value\(a\), event: Value\(…\), thought: Value\.absent/,
  )
  // `[^•]*$` allows no second bullet: in an update, missing columns are no error.
  expect(errorOf(false)).toMatch(/rowid: Value\.absent\(\)\) cannot be used for that because: \n• mood[^•]*$/)
  expect(errorOf(false)).toContain(nullError)
  // Takes the field names in column order. Columns with a default, such as `star`, aren't
  // required, and `mood` is present but null, so it has a different error.
  const missing = errorOf(true).match(/(?<=• )\w+(?=: This value was required, but isn't present\n)/g)
  expect(missing?.join(' ')).toBe('thought image date time weather location blur createTime')
  expect(() => validateIntegrity(diaryMediaTable, { thumbnailPath: null })).not.toThrow()
})
