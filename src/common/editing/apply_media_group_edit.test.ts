/*
 * Checks how edits change a media group that an entry's text contains. Each test opens a stored
 * group with `toEditedMediaGroup`, then either applies steps and converts the result back, or asks
 * `editableStyleOf` which items can be styled. Keys are single letters, so an order of media reads
 * as a short string such as "bca".
 */
import { expect, test } from 'vitest'
import { ImageEmbedHelper } from '#common/pictures/image_embed_helper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import type { MediaType } from '#common/records/media/media_type.ts'
import {
  applyMediaGroupEdit,
  editableStyleOf,
  type MediaGroupEdit,
  toEditedMediaGroup,
  toStoredMediaGroup,
} from './apply_media_group_edit.ts'

const media = (key: string, mediaType: MediaType = 'image') =>
  DiaryMedia.of({
    name: '',
    path: `/tmp/${key}`,
    mediaType,
    thumbnailPath: null,
    diary: null,
    comment: null,
    extraInfo: DiaryMediaExtra.of({ name: key }),
  })

/**
 * Spreads `keys`, so each letter becomes one key. The style for "b" is there even if the group has
 * no such item.
 */
const group = (keys: string, layoutTemplate: string, mediaType: MediaType = 'image', style = '') => ({
  data: MediaGroupData.of({
    mediaKeys: [...keys],
    mediaType,
    layoutTemplate,
    mediaStyles: { b: 'border: 1px' },
  }),
  style,
})

const abc = 'abc'.split('').map((key) => media(key))

// A move takes the item out first, so `to` counts in the shortened list: "abc" becomes "bc", and
// position 2 is its end. Adding eight photos to three would make eleven, so "j" and "k" are cut
// off.
test.each<[name: string, MediaGroupEdit, keys: string, template: string]>([
  ['a photo is moved', { kind: 'move', from: 0, to: 2 }, 'bca', 'c3_row'],
  ['a photo is removed', { kind: 'remove', key: 'b' }, 'ac', 'c2_row'],
  ['photos are added', { kind: 'add', medias: [media('d'), media(''), media('e')] }, 'abcde', 'c5_t2b3'],
  [
    'too many photos are added',
    { kind: 'add', medias: [...'defghijk'].map((key) => media(key)) },
    'abcdefghi',
    'c9_3x3',
  ],
  ['a layout is chosen', { kind: 'choose template', id: 'c3_l1r2' }, 'abc', 'c3_l1r2'],
])('updates order and layout of a group when %s', (_, step, keys, template) => {
  const { data } = toStoredMediaGroup(
    applyMediaGroupEdit(toEditedMediaGroup(group('abc', 'c3_row'), abc), step),
  )
  expect([data.mediaKeys.join(''), data.layoutTemplate]).toEqual([keys, template])
  // A photo that is removed from a group and added again gets its old style back.
  expect(Object.keys(data.mediaStyles)).toEqual(['b'])
})

test('keeps the key of a photo that is missing on this device', () => {
  // No media is passed for "x", so the steps see only "abc". They give "bca", then "ca", and "x"
  // returns behind "a", which it followed before.
  const begun = toEditedMediaGroup(group('axbc', 'c4_grid'), abc)
  const moved = applyMediaGroupEdit(applyMediaGroupEdit(begun, { kind: 'move', from: 0, to: 2 }), {
    kind: 'remove',
    key: 'b',
  })
  expect(toStoredMediaGroup(moved).data.mediaKeys).toEqual(['c', 'a', 'x'])
})

// The video is refused although it is alone, because its group has the category "image". Audio
// files need no column layout.
test.each([
  ['one photo', group('a', 'c1_full'), [media('a')], 'a'],
  ['one video', group('a', 'c1_full'), [media('a', 'video')], ''],
  ['a photo above a video', group('ab', 'c2_col'), [media('a'), media('b', 'video')], 'a'],
  ['photos in a row', group('abc', 'c3_row'), abc, ''],
  ['audio files', group('ab', '', 'audio'), [media('a', 'audio'), media('b', 'audio')], 'ab'],
])('offers a style only where there is a choice: %s', (_, stored, medias, keys) => {
  const begun = toEditedMediaGroup(stored, medias)
  const styled = begun.items.filter((item) => editableStyleOf(begun, item) !== undefined)
  expect(styled.map(({ key }) => key).join('')).toBe(keys)
})

test('stores the style of a single photo in its group, and keeps unknown values there', () => {
  // Only "a" is in the group, so the restyle changes the group's own style and not `mediaStyles`.
  // The new style names no width, so 50% becomes 100%.
  const begun = toEditedMediaGroup(group('a', 'c1_full', 'image', 'width: 50%; foo: bar'), abc)
  const style = ImageEmbedHelper.parseImageStyle('object-fit: cover; aspect-ratio: 1.5')
  expect(toStoredMediaGroup(applyMediaGroupEdit(begun, { kind: 'restyle', key: 'a', style })).style).toBe(
    'width: 100%; foo: bar; object-fit: cover; aspect-ratio: 1.5; object-position: 50% 50%; ',
  )
})
