import fc from 'fast-check'
import { Comment } from '#common/records/comments/comment.ts'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import type { AppDb } from './app_db.ts'
import { rowOf } from './test_diary.ts'

/**
 * Expected state of an entry: whether it is in the diary, in the recycle bin or deleted for good, and its mood, photos, tags,
 * comments and photos of comments.
 */
interface Entry {
  readonly place: 'home' | 'bin' | 'gone'
  readonly things: readonly string[]
}
export type ExpectedEntries = Map<string, Entry>

/**
 * An action of a user on a device. It changes the database, and in the same way the expected state, which the test compares
 * with the database.
 */
export type UserAction = (db: AppDb, expected: ExpectedEntries) => void

/** Gives an action a name, which fast-check prints when a test fails. */
function nameAction<Values>(
  values: fc.Arbitrary<Values>,
  name: string,
  createAction: (values: Values) => UserAction,
): fc.Arbitrary<UserAction> {
  return values.map((given) =>
    Object.assign(createAction(given), { [fc.toStringMethod]: () => `${name} ${JSON.stringify(given)}` }),
  )
}

let lastNumber = 0
const uniqueText = () => `${++lastNumber}`
const entry = fc.constantFrom('a', 'b')
const photoNames = fc.subarray(['1', '2', '3'])
const tags = ['#x', '#y', '#z']
const tag = fc.constantFrom(...tags)

/** Photo 3 is a web link, so all entries and comments that have it share one path. */
const photosOf = (owner: string, names: readonly string[], known: readonly DiaryMedia[] = []) =>
  names.map((number) => {
    const name = `${owner} ${number}`
    const path = number === '3' ? 'https://a.example/sea.jpg' : name
    return known.find((media) => media.name === name) ?? DiaryMedia.of({ name, path, mediaType: 'image' })
  })
const coverOf = (name: string) => `chosen:${name.replace(' ', '')}`
const isCover = (thing: string) => thing.startsWith('chosen:')
const withoutCover = (things: readonly string[]) => things.filter((thing) => !isCover(thing))
const namesOf = (medias: readonly DiaryMedia[]) => medias.map(({ name }) => name)

function changeThings(
  expected: ExpectedEntries,
  id: string,
  changed: (things: readonly string[]) => readonly string[],
): void {
  const known = expected.get(id)
  if (known) expected.set(id, { ...known, things: changed(known.things) })
}

const saveEntry = nameAction(
  fc.tuple(entry, photoNames, fc.subarray(tags)),
  'writes',
  ([id, names, tagIds]) => {
    return (db, expected) => {
      const opened = db.diaryPieceDao.queryDiaryById(id)
      if (expected.has(id) && !opened) return
      const rels = tagIds.map((tagId) => {
        const known = opened?.rels.find((rel) => rel.tagId === tagId)
        return known ?? DiaryTagRel.of({ id: uniqueText(), diaryId: id, tagId, createTime: now() })
      })
      const written = opened ?? DiaryPieceDataMapper.toModel(rowOf.diary(id))
      const medias = photosOf(id, names, opened?.medias)
      const { mood } = db.diaryPieceDao.saveDiary({ ...written, mood: uniqueText(), medias, rels }, opened)
      const photos = namesOf(medias)
      const isKept = (thing: string) => thing.startsWith('@') || photos.map(coverOf).includes(thing)
      const others = expected.get(id)?.things.filter(isKept) ?? []
      expected.set(id, { place: 'home', things: [mood, ...photos, ...tagIds, ...others] })
    }
  },
)

const changeComment = nameAction(fc.tuple(entry, fc.option(photoNames)), 'comments', ([diary, names]) => {
  return (db, expected) => {
    const opened = db.diaryPieceDao.queryDiaryById(diary)
    if (!opened) return
    const [known = null] = opened.comments
    const times = { createTime: now(), updateTime: now() }
    const written = known ?? Comment.of({ id: `@${uniqueText()}`, diary, comment: '', image: '', ...times })
    const medias = photosOf(written.id, names ?? [], known?.medias)
    if (names) db.diaryCommentDao.saveComment({ ...written, medias }, known)
    else db.diaryCommentDao.deleteComment(written.id)
    const said = names ? [written.id, ...namesOf(medias)] : []
    changeThings(expected, diary, (things) => [...things.filter((thing) => !thing.startsWith('@')), ...said])
  }
})

const places = fc.constantFrom('home', 'bin', 'gone')
const moveEntry = nameAction(fc.tuple(entry, places), 'deletes', ([id, place]) => {
  return (db, expected) => {
    const known = expected.get(id)
    if (!known || known.place === 'gone' || (known.place === 'home' && place === 'gone')) return
    if (place === 'gone') db.diaryPieceDao.deleteDiariesForGood([id], now())
    else db.diaryPieceDao.markDiariesDeleted([id], place === 'bin', now())
    // The calendar may have another cover for the day by now. Then the restored entry loses its own cover.
    const isCovered = [...expected].some(([other, { place, things }]) => {
      return other !== id && place === 'home' && things.some(isCover)
    })
    const things = place === 'home' && isCovered ? withoutCover(known.things) : known.things
    expected.set(id, { place, things })
  }
})

const changeTags = nameAction(
  fc.tuple(tag, tag, entry, fc.boolean()),
  'sorts tags',
  ([from, to, id, isMove]) => {
    return (db, expected) => {
      if (isMove) db.diaryTagRelDao.moveRel(from, to)
      else db.diaryTagRelDao.removeDiaryFromTag([id], from)
      for (const moved of isMove ? expected.keys() : [id]) {
        changeThings(expected, moved, (things) =>
          isMove && things.includes(from)
            ? [...new Set(things.map((thing) => (thing === from ? to : thing)))]
            : things.filter((thing) => isMove || thing !== from),
        )
      }
    }
  },
)

/** Makes a photo of an entry the calendar cover. This only changes media rows in the database, not the entry's row. */
const chooseCover = nameAction(entry, 'chooses a cover', (id) => {
  return (db, expected) => {
    const [photo] = db.diaryPieceDao.queryDiaryById(id)?.medias ?? []
    if (!photo) return
    db.diaryMediaDao.setCover(photo.path, CalendarDay.of(2024, 3, 5))
    for (const [known, { place }] of expected)
      if (place === 'home') changeThings(expected, known, withoutCover)
    changeThings(expected, id, (things) => [...things, coverOf(photo.name)])
  }
})

/** Changes the mood of an entry and adds a tag, as a user can do in a list. The entry's media and comments aren't written. */
const changeFromList = nameAction(fc.tuple(entry, tag), 'marks', ([id, tagId]) => {
  return (db, expected) => {
    if (expected.get(id)?.place !== 'home' || !db.diaryPieceDao.queryDiaryById(id)) return
    const mood = uniqueText()
    db.diaryPieceDao.updateDiaryPieceMood([id], mood, now())
    db.diaryTagRelDao.addTagsToDiaries([id], [tagId])
    const isKept = (thing: string) => !/^\d+$/.test(thing) && thing !== tagId
    changeThings(expected, id, (things) => [mood, ...things.filter(isKept), tagId])
  }
})

export const anyUserAction = fc.oneof(
  saveEntry,
  saveEntry,
  moveEntry,
  moveEntry,
  changeComment,
  changeFromList,
  changeTags,
  chooseCover,
)

/**
 * Returns the state of all entries, as the device shows them. Of an entry that is deleted or in the recycle bin, only the id is
 * shown.
 */
export function readEntries(db: AppDb): ExpectedEntries {
  const inBin = new Set(db.diaryPieceDao.queryAllDeletedDiary().map(({ id }) => id))
  return new Map(
    db.rows(diaryPiece).map(({ id }): [string, Entry] => {
      const diary = db.diaryPieceDao.queryDiaryById(id)
      if (!diary) return [id, { place: inBin.has(id) ? 'bin' : 'gone', things: [] }]
      const said = diary.comments.flatMap((comment) => [comment.id, ...namesOf(comment.medias)])
      const tagIds = diary.rels.map(({ tagId }) => tagId)
      const covers = diary.medias.flatMap(({ name, calendarDate }) => (calendarDate ? coverOf(name) : []))
      const own = [diary.mood, ...namesOf(diary.medias), ...covers, ...tagIds]
      return [id, { place: 'home', things: [...own, ...said] }]
    }),
  )
}

export const sortEntries = (expected: ExpectedEntries) =>
  [...expected]
    .map(([id, { place, things }]) => [id, place, ...(place === 'home' ? things.toSorted() : [])])
    .toSorted()
