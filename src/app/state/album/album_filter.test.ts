/*
 * Checks the album's filter and the tags it offers against an in-process core with real rows.
 * openAlbum fills the database and returns the container. Each test opens its own album, listens
 * to the derived providers and waits until their values match.
 */
import { expect, test, vi } from 'vitest'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { mediaTypes } from '#common/records/media/media_type.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import {
  type AlbumFilterState,
  albumFilterStateProvider,
  albumSelectableTagsProvider,
  filteredAlbumProvider,
} from './album_filter.ts'

const { diary, media, tag, rel, comment } = rowOf

async function openAlbum() {
  const { container, locator } = await startInProcessCore()
  const db = locator.get(AppDb)
  // The expected lists below are exact, so no other entry may be left in the database.
  db.run('DELETE FROM vomo_diary_piece')
  // Path and type come from the same word: of('boat', 'image', 'livePhoto') makes 'boat image' at
  // position 0 and 'boat livePhoto' at position 1.
  const of = (diary: string, ...types: (typeof mediaTypes)[number][]) =>
    types.map((type, position) =>
      media(`${diary} ${type}`, { diary, position, mediaType: mediaTypes.indexOf(type) }),
    )
  db.add({
    diaries: ['boat', 'hut', 'desk', 'plain'].map((id) => diary(id)),
    medias: [
      ...of('boat', 'image', 'livePhoto'),
      ...of('hut', 'video'),
      ...of('desk', 'audio', 'file'),
      ...of('plain', 'image'),
      media('said', { comment: 'c' }),
    ],
    comments: [comment('c', 'hut')],
    tags: [tag('trips'), tag('boats', { parentTagId: 'trips' }), tag('work'), tag('unused')],
    rels: [rel('boat#boats'), rel('hut#trips'), rel('desk#work')],
  })
  await container.notifier(tagListProvider).refresh()
  return container
}

// If the last column is left out, the comment tab must show 'said'. That item belongs to a comment
// on hut, so it passes for trips, but not for boats or for items without a tag.
test.each<[string, Partial<AlbumFilterState>, shown: string[], said?: string[]]>([
  ['everything', {}, ['boat image', 'boat livePhoto', 'desk audio', 'desk file', 'hut video', 'plain image']],
  [
    'pictures, including live photos',
    { mediaType: 'image' },
    ['boat image', 'boat livePhoto', 'plain image'],
  ],
  ['a tag and its children', { selectedTagIds: ['trips'] }, ['boat image', 'boat livePhoto', 'hut video']],
  ['a child tag alone', { selectedTagIds: ['boats'] }, ['boat image', 'boat livePhoto'], []],
  ['items without a tag', { includeNoTag: true }, ['plain image'], []],
  [
    'one type with a tag or without any',
    { mediaType: 'image', selectedTagIds: ['work', 'boats'], includeNoTag: true },
    ['boat image', 'boat livePhoto', 'plain image'],
    [],
  ],
])('the album shows %s', async (_, filter, shown, said = ['said']) => {
  const container = await openAlbum()
  container.notifier(albumFilterStateProvider).change(filter)
  const paths = (tab: 'diary' | 'comment') =>
    container
      .read(filteredAlbumProvider(tab))
      .value?.map(({ media }) => media.path)
      .toSorted()
  // These providers are autoDispose, so the listeners keep them in use while the album and the
  // tags load.
  const stops = (['diary', 'comment'] as const).map((tab) =>
    container.listen(filteredAlbumProvider(tab), () => {}),
  )
  await vi.waitFor(() => expect([paths('diary'), paths('comment')]).toEqual([shown, said]))
  for (const stop of stops) stop()
})

// Work and boats have two items each, and the tag level breaks the tie. Trips counts the hut video
// alone: the two items of its child boats aren't added, or it would have 3.
test('offers only tags that have items in the album, the most frequent first', async () => {
  const container = await openAlbum()
  const offered = () =>
    container.read(albumSelectableTagsProvider('diary')).value?.map(({ tag, count }) => `${tag.id} ${count}`)
  container.listen(albumSelectableTagsProvider('diary'), () => {})
  await vi.waitFor(() => expect(offered()).toEqual(['work 2', 'boats 2', 'trips 1']))
})
