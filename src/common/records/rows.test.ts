/*
 * Checks with random rows that turning a database row into a model and back gives an equal row.
 * The generator of a row is derived from the column list of its table, so a column added to a
 * table is tested without a change here. Each test replaces the generators of a few fields whose
 * text or range matters, then compares the result with the generated row.
 */
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { Row, Table } from '#common/tables/table.ts'
import { CommentMapper, CommentPieceDataMapper } from './comments/comment_mapper.ts'
import { DiaryMapper, DiaryPieceDataMapper } from './entries/diary_mapper.ts'
import { DiaryMedia } from './media/diary_media.ts'

/**
 * Strings of any code points, including control characters, not just the printable ASCII that
 * fast-check generates by default.
 */
const text = fc.string({ unit: 'binary' })

/**
 * Generates JSON as other app versions write it: with numbers beyond 2^53 or with a zero fraction, and with keys that look like
 * positions.
 */
const jsonValue = fc.oneof(
  fc.jsonValue().map((value) => JSON.stringify(value)),
  fc.constantFrom('12345678901234567890', '1.0', '1E400', '{"b":1,"2":2,"1":[]}'),
)
const jsonObject = fc
  .uniqueArray(fc.tuple(fc.oneof(text, fc.constantFrom('2', '1', '__proto__')), jsonValue), {
    // Keys are unique, because parsing keeps only the last of several members with the same key.
    // If no member is left, the result is the empty text, not `{}`.
    selector: ([key]) => key,
  })
  .map((members) => members.filter(([key]) => key !== 'location'))
  .map((members) => members.map(([key, json]) => `${JSON.stringify(key)}:${json}`).join(','))
  .map((members) => members && `{${members}}`)

function rowOf<T extends Table>({ columns }: T, given: Record<string, fc.Arbitrary<unknown>>) {
  const values = {
    text,
    integer: fc.maxSafeInteger(),
    real: fc.double({ noNaN: true }),
    boolean: fc.boolean(),
  }
  const fields = columns.map(({ field, column }) => {
    const value: fc.Arbitrary<unknown> = values[column.type]
    // A generator in `given` is used as it is, so such a field is null only if that generator
    // yields null, even in a nullable column.
    return [field, given[field] ?? (column.isNullable ? fc.option(value) : value)]
  })
  return fc.record(Object.fromEntries(fields)) as unknown as fc.Arbitrary<Row<T>>
}

test('converts an entry row to a model and back without loss, including unknown values', () => {
  fc.assert(
    fc.property(rowOf(diaryPiece, { extra: jsonObject, thought: fc.constant('') }), (row) => {
      expect(DiaryMapper.toData(DiaryPieceDataMapper.toModel(row))).toEqual(row)
    }),
  )
})

test('converts a comment row to a model and back without loss', () => {
  fc.assert(
    fc.property(rowOf(diaryComment, { extra: jsonObject, image: text }), (row) => {
      expect(CommentMapper.toData(CommentPieceDataMapper.toModel(row))).toEqual(row)
    }),
  )
})

test('converts a media row to a model and back without loss, also with an invalid extra text', () => {
  // Without the filter, `jsonValue` would also yield objects, such as the constant with the keys
  // `b`, `2` and `1`.
  const extra = fc.oneof(
    text,
    jsonValue.filter((json) => !json.startsWith('{')),
  )
  fc.assert(
    fc.property(rowOf(diaryMediaTable, { extra, mediaType: fc.integer({ min: 0, max: 4 }) }), (row) => {
      expect(DiaryMedia.toData(DiaryMedia.toModel(row))).toEqual(row)
    }),
  )
})
