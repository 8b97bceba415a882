/*
 * Checks that `decode` and `encode` of `EditorBodyCodec` undo each other, and that a body which
 * can't be read still opens. Random operation lists test the round trip by value, a fixed text
 * tests it character by character.
 */
import fc from 'fast-check'
import Delta, { type Op } from 'quill-delta'
import { expect, test } from 'vitest'
import { arbitraryBody } from './arbitrary_body.ts'
import { EditorBodyCodec } from './editor_body_codec.ts'
import { wordCountOf } from './word_count_and_searchable_text.ts'

/** Merges neighbouring text operations with the same formats into one operation. */
const joinOperations = (operations: readonly Op[]) =>
  operations.reduce((delta, op) => delta.push(op), new Delta()).ops

test('keeps a document unchanged when it is opened and saved, including unknown formats and embeds', () => {
  fc.assert(
    fc.property(arbitraryBody, (operations) => {
      const stored = JSON.stringify(operations)
      const document = EditorBodyCodec.decode(stored)
      // Decoding joins neighbouring texts with equal formats, so the expected list is joined in
      // the same way.
      expect(JSON.parse(EditorBodyCodec.encode(document))).toEqual(joinOperations(JSON.parse(stored)))
      expect(document.length()).toBe(wordCountOf(stored) + 1)
    }),
    { numRuns: 500 },
  )
})

test('keeps the notation of numbers', () => {
  // `JSON.parse` alone would give 18, a rounded integer, 1000 and 0. "1.0" stands in quotation
  // marks, so it must stay text.
  const body =
    '[{"insert":"a","attributes":{"size":18.0}},{"insert":{"x":1152921504606846977}},{"insert":"1.0\\n","attributes":{"id":[1e3,-0]}}]'
  expect(EditorBodyCodec.encode(EditorBodyCodec.decode(body))).toBe(body)
})

test('opens an invalid body as plain text, and an empty one as an empty line', () => {
  for (const body of ['Dear diary', '[{"retain":3}]', '[{"insert":"cut o', '{"insert":"a"}']) {
    expect(EditorBodyCodec.decode(body).ops).toEqual([{ insert: `${body}\n` }])
  }
  for (const body of ['', ' \n', '[]', '[{"insert":"\\n","attributes":{"list":"bullet"}}]']) {
    expect(EditorBodyCodec.isEmpty(EditorBodyCodec.decode(body))).toBe(true)
  }
  // This document also has length 1, so only the type of its insert tells it from an empty line.
  expect(EditorBodyCodec.isEmpty(EditorBodyCodec.decode('[{"insert":{"divider":"-"}}]'))).toBe(false)
})
