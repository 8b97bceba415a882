/*
 * Checks that the extra data of an entry survives reading from and writing to the database text,
 * and how places are read, stored and shown. Most cases go through `fromDbJson` and back through
 * `toDbJson`, so they compare the exact text.
 */
import { expect, test } from 'vitest'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { DiaryExtra } from './place_and_unknown_fields.ts'

const { fromDbJson, toDbJson } = DiaryExtra

test('keeps unknown values in their order, and writes the location last', () => {
  // Parsing and writing this with plain objects would round the large number, turn 1.0 into 1 and
  // move key "1" before "2".
  const extra = fromDbJson('{ "location": {"name": "Hangzhou"}, "2": 90071992547409931, "1": [1.0, "a b"] }')
  expect(extra.location?.name).toBe('Hangzhou')
  expect(toDbJson(extra)).toBe(
    '{"2":90071992547409931,"1":[1.0,"a b"],"location":{"source":"","name":"Hangzhou","formattedAddress":""}}',
  )
  // `unknownFields` is a transient field, so the record's own JSON leaves it out.
  expect(DiaryExtra.toJson(extra)).toEqual({
    location: { source: '', name: 'Hangzhou', formattedAddress: '' },
  })
})

test.each(['', '{}', '[1]', '"a"', '{"a":', 'null'])('reads %j as empty', (text) => {
  expect(toDbJson(fromDbJson(text))).toBe('')
})

test('drops an invalid location, but only the invalid value of a valid one', () => {
  expect(toDbJson(fromDbJson('{"location":"Hangzhou","a":1}'))).toBe('{"a":1}')
  // The latitude is a string, so it alone becomes null.
  const { location } = fromDbJson('{"location":{"name":"Hangzhou","latitude":"30","longitude":120}}')
  expect(location).toMatchObject({ name: 'Hangzhou', latitude: null, longitude: 120 })
})

test('treats a location as empty only if it has no value at all', () => {
  const { of } = DiaryLocationExtra
  expect(DiaryLocationExtra.toDbJson(of({}))).toBe('')
  // Zero is a real coordinate and must not count as missing.
  expect(DiaryLocationExtra.toDbJson(of({ latitude: 0 }))).toContain('"latitude":0.0')
  for (const text of [null, '', '{', '{"name":5}'])
    expect(DiaryLocationExtra.fromDbJson(text)).toEqual(of({}))
})

// A name that is just a coordinate pair gives way to the address, unless that is one too.
test.each([
  ['  West   Lake\n', 'Hangzhou', 'West Lake'],
  ['30.25, -120.1', ' Hangzhou ', 'Hangzhou'],
  ['30,120', '-30.5,120', ''],
  ['30 ,120', '', '30 ,120'],
  ['+30,120', '', '+30,120'],
  ['30', '', '30'],
])('shows the place %j at %j as %j', (name, formattedAddress, expected) => {
  expect(DiaryLocationExtra.readableName(DiaryLocationExtra.of({ name, formattedAddress }))).toBe(expected)
})
