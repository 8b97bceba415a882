/*
 * Checks how a stored body, a JSON list of inserts, is turned into plain text, searched for media
 * keys and migrated from single images to media groups. The helper parses the JSON itself, so each
 * body is passed as text.
 */
import { beforeAll, expect, test } from 'vitest'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { setCurrentLanguage } from '#common/texts/language.ts'
import { QuillDocumentHelper } from './text_and_media_in_body.ts'

const { diaryToPlainText, embedImages, migrateImageEmbedsToMediaGroup } = QuillDocumentHelper

// The expected `[Image]` is a text in the current language, so the language must be set before the
// tests run.
beforeAll(() => setCurrentLanguage('en'))

// `ab` has fewer than five characters: it is repeated to `ababababab` and cut to `ababa`. `abcdef`
// is longer and stays whole.
test.each([
  ['---', '\n---'],
  ['-', '\n---'],
  ['*', '\n*****'],
  ['ab', '\nababa'],
  ['💗', '\n💗💗💗💗💗'],
  ['abcdef', '\nabcdef'],
  ['', ''],
])('converts the divider %j to the text %j', (divider, text) => {
  const body = [{ insert: 'Hi\n' }, { insert: { divider } }, { insert: '\nBye\n' }]
  expect(diaryToPlainText(JSON.stringify(body))).toBe(`Hi\n${text}\nBye\n`)
})

test('ends the plain text of every body with a line break', () => {
  const body = [
    { insert: { image: 'a' } },
    { insert: '\n' },
    { insert: { 'media-group': '{}' } },
    { insert: '\nb' },
  ]
  // Only the last insert lacks a line break at its end, so one is added after `b`.
  expect(diaryToPlainText(JSON.stringify(body))).toBe('\n[Image]\n\ufffc\nb\n')
  expect(['', ' ', '[]', 'Dear diary'].map(diaryToPlainText)).toEqual(['\n', '\n', '\n', 'Dear diary\n'])
})

test('converts single pictures of earlier versions to groups, and changes no other body', () => {
  const group = MediaGroupData.toJsonText(
    MediaGroupData.of({ mediaKeys: ['b', 'c'], mediaType: 'image', mediaStyles: { b: 'border: none; ' } }),
  )
  // Written by hand, because `JSON.stringify` would turn 18.0 into 18 and the check for `18.0`
  // below would fail.
  const end = `{"insert":{"media-group":${JSON.stringify(group)}}}, {"insert":"\\n","attributes":{"size":18.0}}]`
  const old = `[{"insert":{"image":"a"},"attributes":{"style":"width: 50%; "}}, ${end}`
  const migrated = migrateImageEmbedsToMediaGroup(old)
  const [first, ...others] = JSON.parse(migrated)
  expect(JSON.parse(first.insert['media-group'])).toEqual({
    mediaKeys: ['a'],
    mediaType: 'image',
    layoutTemplate: 'c1_full',
    mediaStyles: {},
  })
  // The migrated image loses its attributes, here the width. The other operations keep theirs.
  expect([Object.keys(first), others]).toEqual([['insert'], JSON.parse(old).slice(1)])
  expect(migrated).toContain('18.0')
  expect([embedImages(old), embedImages(migrated)]).toEqual([
    ['a', 'b', 'c'],
    ['a', 'b', 'c'],
  ])
  // In the first body the quotes within the group are escaped, so `"image"` isn't found. The
  // second has a number as its key.
  for (const body of [`[${end}`, old.replace('"a"', '5'), '"image"', '']) {
    expect(migrateImageEmbedsToMediaGroup(body)).toBe(body)
  }
})
