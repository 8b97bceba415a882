/*
 * Makes random user actions for property tests and applies each one both to a database and to a
 * map of what the device should show. An act that depends on the stored entry queries it first,
 * skips what the device wouldn't allow, then changes the database and the map alike. shownBy reads
 * the database into the same shape as the map, and inOrder makes the two comparable. Things in the
 * map are plain strings, told apart only by their form, so prefixes and spaces in them matter.
 */
import fc from 'fast-check'
import { Comment } from '#common/records/comments/comment.ts'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { now } from '#common/time/clock.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { AppDb } from './app_db.ts'
import { rowOf } from './test_diary.ts'

/** Expected state of an entry: where it is, and its mood, photos, tags, comments and photos of comments. */
interface Entry {
  readonly place: 'home' | 'bin' | 'gone'
  readonly things: readonly string[]
}
export type Life = Map<string, Entry>

/** Something that a user does on a device. It is applied to the database and to the expected state. */
export type Act = (db: AppDb, life: Life) => void

/** Gives an act a name, which fast-check prints when a test fails. */
function acts<Values>(
  values: fc.Arbitrary<Values>,
  name: string,
  act: (values: Values) => Act,
): fc.Arbitrary<Act> {
  return values.map((given) =>
    Object.assign(act(given), { [fc.toStringMethod]: () => `${name} ${JSON.stringify(given)}` }),
  )
}

/**
 * Shared by all acts and not reset between runs, so a new mood can't equal an old one by chance.
 */
let last = 0
const unique = () => `${++last}`
const entry = fc.constantFrom('a', 'b')
const photoNames = fc.subarray(['1', '2', '3'])
const tags = ['#x', '#y', '#z']
const tag = fc.constantFrom(...tags)

/** Photo 3 is a link, so all entries and comments that have it share one path. */
const photosOf = (owner: string, names: readonly string[], known: readonly DiaryMedia[] = []) =>
  names.map((number) => {
    const name = `${owner} ${number}`
    const path = number === '3' ? 'https://a.example/sea.jpg' : name
    // A photo that the owner already has keeps its record, and with it the calendarDate that makes
    // it a cover.
    return known.find((media) => media.name === name) ?? DiaryMedia.of({ name, path, mediaType: 'image' })
  })
const chosen = (name: string) => `chosen:${name.replace(' ', '')}`
const isCover = (thing: string) => thing.startsWith('chosen:')
const withoutCover = (things: readonly string[]) => things.filter((thing) => !isCover(thing))
const namesOf = (medias: readonly DiaryMedia[]) => medias.map(({ name }) => name)

function change(life: Life, id: string, changed: (things: readonly string[]) => readonly string[]): void {
  const known = life.get(id)
  // An id that isn't in the map is ignored, so acts may name an entry that was never written.
  if (known) life.set(id, { ...known, things: changed(known.things) })
}

const writes = acts(fc.tuple(entry, photoNames, fc.subarray(tags)), 'writes', ([id, names, tagIds]) => {
  return (db, life) => {
    const opened = db.diaryPieceDao.queryDiaryById(id)
    // A known entry that can't be opened is in the bin or gone, so it can't be edited.
    if (life.has(id) && !opened) return
    const rels = tagIds.map((tagId) => {
      const known = opened?.rels.find((rel) => rel.tagId === tagId)
      return known ?? DiaryTagRel.of({ id: unique(), diaryId: id, tagId, createTime: now() })
    })
    const written = opened ?? DiaryPieceDataMapper.toModel(rowOf.diary(id))
    const medias = photosOf(id, names, opened?.medias)
    const { mood } = db.diaryPieceDao.saveDiary({ ...written, mood: unique(), medias, rels }, opened)
    const photos = namesOf(medias)
    // Saving replaces the mood, photos and tags. Comments and their photos stay, as both start
    // with '@', and a cover stays only with its photo: if 'a 1' is dropped, 'chosen:a1' goes too.
    const stays = (thing: string) => thing.startsWith('@') || photos.map(chosen).includes(thing)
    const others = life.get(id)?.things.filter(stays) ?? []
    life.set(id, { place: 'home', things: [mood, ...photos, ...tagIds, ...others] })
  }
})

const comments = acts(fc.tuple(entry, fc.option(photoNames)), 'comments', ([diary, names]) => {
  return (db, life) => {
    const opened = db.diaryPieceDao.queryDiaryById(diary)
    if (!opened) return
    const [known = null] = opened.comments
    const times = { createTime: now(), updateTime: now() }
    const written = known ?? Comment.of({ id: `@${unique()}`, diary, comment: '', image: '', ...times })
    const medias = photosOf(written.id, names ?? [], known?.medias)
    // fc.option gives null for names at times, which deletes the comment. An empty list is
    // different: it saves a comment without photos.
    if (names) db.diaryCommentDao.saveComment({ ...written, medias }, known)
    else db.diaryCommentDao.deleteComment(written.id)
    const said = names ? [written.id, ...namesOf(medias)] : []
    change(life, diary, (things) => [...things.filter((thing) => !thing.startsWith('@')), ...said])
  }
})

const places = fc.constantFrom('home', 'bin', 'gone')
const deletes = acts(fc.tuple(entry, places), 'deletes', ([id, place]) => {
  return (db, life) => {
    const known = life.get(id)
    // An entry has to pass through the bin before it can be gone, and nothing brings it back from
    // there.
    if (!known || known.place === 'gone' || (known.place === 'home' && place === 'gone')) return
    if (place === 'gone') db.diaryPieceDao.deleteDiariesForGood([id], now())
    else db.diaryPieceDao.markDiariesDeleted([id], place === 'bin', now())
    // The calendar may have another cover for the day by now. Then the restored entry loses its own.
    const isCovered = [...life].some(([other, { place, things }]) => {
      return other !== id && place === 'home' && things.some(isCover)
    })
    // Things are remembered while the entry is in the bin, because restoring it shows them again.
    const things = place === 'home' && isCovered ? withoutCover(known.things) : known.things
    life.set(id, { place, things })
  }
})

const sortsTags = acts(fc.tuple(tag, tag, entry, fc.boolean()), 'sorts tags', ([from, to, id, isMove]) => {
  return (db, life) => {
    if (isMove) db.diaryTagRelDao.moveRel(from, to)
    else db.diaryTagRelDao.removeDiaryFromTag([id], from)
    // Moving a tag concerns all entries, even those in the bin, but removing it concerns one.
    // Setting a key that a Map already has doesn't disturb the loop over its keys.
    for (const moved of isMove ? life.keys() : [id]) {
      // The Set joins tags that become equal: moving '#x' to '#y' turns '5', '#x', '#y' into '5',
      // '#y'.
      change(life, moved, (things) =>
        isMove && things.includes(from)
          ? [...new Set(things.map((thing) => (thing === from ? to : thing)))]
          : things.filter((thing) => isMove || thing !== from),
      )
    }
  }
})

/** Sets a calendar cover. It changes rows of media only, not the entry's row. */
const choosesCover = acts(entry, 'chooses a cover', (id) => {
  return (db, life) => {
    const [photo] = db.diaryPieceDao.queryDiaryById(id)?.medias ?? []
    if (!photo) return
    db.diaryMediaDao.setCover(photo.path, DayMs.of(2024, 3, 5))
    // All covers are chosen for the same day, so a new one displaces those of entries at home. An
    // entry in the bin keeps its own until it is restored.
    for (const [known, { place }] of life) if (place === 'home') change(life, known, withoutCover)
    change(life, id, (things) => [...things, chosen(photo.name)])
  }
})

/** Changes an entry from a list. It changes the entry's row only, not its media and comments. */
const marks = acts(fc.tuple(entry, tag), 'marks', ([id, tagId]) => {
  return (db, life) => {
    if (life.get(id)?.place !== 'home' || !db.diaryPieceDao.queryDiaryById(id)) return
    const mood = unique()
    db.diaryPieceDao.updateDiaryPieceMood([id], mood, now())
    db.diaryTagRelDao.addTagsToDiaries([id], [tagId])
    // Only a mood consists of digits alone, so this drops the old mood. The tag is dropped as
    // well, because it is added again below and must not appear twice.
    const stays = (thing: string) => !/^\d+$/.test(thing) && thing !== tagId
    change(life, id, (things) => [mood, ...things.filter(stays), tagId])
  }
})

/**
 * Writing and deleting are listed twice, which makes them twice as likely as the others.
 */
export const anyAct = fc.oneof(writes, writes, deletes, deletes, comments, marks, sortsTags, choosesCover)

/** Returns what the device shows. An entry in the recycle bin shows nothing but its id. */
export function shownBy(db: AppDb): Life {
  const inBin = new Set(db.diaryPieceDao.queryAllDeletedDiary().map(({ id }) => id))
  return new Map(
    db.rows(diaryPiece).map(({ id }): [string, Entry] => {
      const diary = db.diaryPieceDao.queryDiaryById(id)
      // The table still has rows for entries that can't be opened, and only the list of the bin
      // tells 'bin' from 'gone'.
      if (!diary) return [id, { place: inBin.has(id) ? 'bin' : 'gone', things: [] }]
      const said = diary.comments.flatMap((comment) => [comment.id, ...namesOf(comment.medias)])
      const tagIds = diary.rels.map(({ tagId }) => tagId)
      const covers = diary.medias.flatMap(({ name, calendarDate }) => (calendarDate ? chosen(name) : []))
      const own = [diary.mood, ...namesOf(diary.medias), ...covers, ...tagIds]
      return [id, { place: 'home', things: [...own, ...said] }]
    }),
  )
}

/**
 * Ignores the order of entries and things. Things count only at home, since the map remembers
 * those of a binned entry while shownBy returns none.
 */
export const inOrder = (life: Life) =>
  [...life]
    .map(([id, { place, things }]) => [id, place, ...(place === 'home' ? things.toSorted() : [])])
    .toSorted()
