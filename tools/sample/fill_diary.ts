/*
 * Turns sample moments into rows for entries, tags, comments and media, and adds them to the
 * database in one call. The moments come first, then the tag rows, then one pass over the moments
 * that gives each its id, language, shifted times, media and body. One random generator, seeded
 * with the count, serves all these steps, so their order decides the result. Deleting comes last,
 * since it works on rows that are already stored.
 */
import { wordCountOf } from '#common/body/word_count_and_searchable_text.ts'
import { DiaryExtra } from '#common/records/entries/place_and_unknown_fields.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import type { DiaryPieceCompanion } from '#common/tables/entry_table.ts'
import type { Language } from '#common/texts/language.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb, RowsByTable } from '#core/db/app_db.ts'
import { DateShifter } from './date_shifter.ts'
import { sampleBody } from './sample_body.ts'
import { sampleEntries } from './sample_entries.ts'
import { sampleId } from './sample_id.ts'
import { SampleMedias } from './sample_medias.ts'
import { sampleTagId, sampleTagRows } from './sample_tag_rows.ts'
import { SeededRandom } from './seeded_random.ts'
import {
  type BilingualText,
  sampleTagNames as lifeTags,
  type SampleEntry,
  type SamplePhoto,
  samplePlaces,
  writtenEntries,
} from './written_entries.ts'

/**
 * Entries that `fillDiary` doesn't add itself but removes at the end, so that they don't add to
 * the requested count.
 */
const welcomeEntries = ['calvorin_diary_1', 'calvorin_diary_2', 'calvorin_diary_3']

/**
 * Writes a sample diary that ends today, with its photos in the image folder. The same count always gives the same diary.
 * Without a language, some entries are in English and some in Chinese. Returns the ids of the entries to pin.
 */
export function fillDiary(db: AppDb, imageFolder: string, count: number, language?: Language): string[] {
  // An additional draw anywhere changes everything drawn after it. A fixed language also skips the
  // draws of `pickLanguage`, so the same count can then give other choices.
  const random = new SeededRandom(count)
  const clock = new DateShifter()
  const medias = new SampleMedias(imageFolder, random)
  const pickLanguage = () => language ?? random.oneOf<Language>(['en', 'zh'])
  const moments = sampleEntries(count, random)
  const tags = sampleTagRows(
    count,
    (words) => textIn(words, pickLanguage()),
    clock.read(writtenEntries[0].at).time,
  )
  // Relies on `sampleTagRows` returning the tags of `lifeTags` first. The remaining rows are the
  // ones handed out at random below.
  const otherTags = tags.slice(Object.keys(lifeTags).length).map(({ id = '' }) => id)
  const idOf = (index: number) => sampleId(index, 'diary_')

  const entries = moments.map(
    (moment, index): Required<Omit<RowsByTable, 'tags' | 'templates' | 'themes'>> => {
      const id = idOf(index)
      const entryLanguage = pickLanguage()
      const text = textIn(moment.text, entryLanguage)
      const { day, time } = clock.read(moment.at)
      const writtenAt = Math.min(time, clock.now) as Instant
      const times = { createTime: writtenAt, updateTime: writtenAt }

      // Finds the photo groups with the same pattern as `sampleBody`, which later takes their keys
      // from the front of `keys`. With groups of 3 and 1 and two further photos, the body takes
      // keys 0 to 2, then 3, and leaves 4 and 5. Photos of the body must therefore come first, in
      // the order of the text.
      const inBody = [...text.matchAll(/^\{(.+)\}$/gm)].flatMap(([, group = '']) =>
        group.split(' '),
      ) as SamplePhoto[]
      const name = (position: number) => `${new Date(day).toISOString().slice(0, 10)}_${index}_${position}`
      const media = [...inBody, ...(moment.photos ?? [])].map((photo, position) =>
        medias.photo(photo, name(position), time, position < inBody.length),
      )
      // Film and sound are appended after the photos, so they don't shift the keys that the body
      // takes.
      if (moment.hasRainFilm) media.push(medias.video(name(media.length), time))
      if (moment.hasRainSound) media.push(medias.rain(name(media.length), time))
      const keys = media.map(({ path = '' }) => path)
      const event = sampleBody(text, (group) => keys.splice(0, group.length))

      // A generated moment can draw the same tag twice, and the set keeps one relation for it.
      const tagIds = [...new Set(moment.tags)].map(sampleTagId)
      if (otherTags.length > 0) tagIds.push(random.oneOf(otherTags))
      const { comments = [] } = moment
      return {
        diaries: [
          {
            ...columnsOf(moment, entryLanguage),
            id,
            event,
            date: day,
            time,
            ...times,
            wordCount: wordCountOf(event),
            imageCount: media.length,
            thoughtCount: comments.length,
          },
        ],
        medias: media.map((media, position) => ({ ...media, diary: id, position, ...times })),
        comments: comments.map(([at, ...words], number) => {
          // Numbers start at 0 in each entry, so the id of the entry is part of the comment's id
          // to keep it unique.
          const createTime = clock.read(at).time
          const commentId = sampleId(number, `comment_${id}`)
          return {
            id: commentId,
            diary: id,
            comment: textIn(words, entryLanguage),
            createTime,
            updateTime: createTime,
          }
        }),
        rels: tagIds.map((tag, position) => ({
          id: sampleId(position, `diary_tag_${id}`),
          pieceId: id,
          tagId: tag,
          createTime: (writtenAt + position) as Instant,
        })),
      }
    },
  )

  db.add({
    diaries: entries.flatMap(({ diaries }) => diaries),
    rels: entries.flatMap(({ rels }) => rels),
    tags,
    comments: entries.flatMap(({ comments }) => comments),
    medias: entries.flatMap(({ medias }) => medias),
  })
  const idsOf = (isWanted: (moment: SampleEntry) => unknown) =>
    moments.flatMap((moment, index) => (isWanted(moment) ? idOf(index) : []))
  // Sample entries marked as deleted stay in the bin. The welcome entries pass through it and are
  // then removed for good.
  db.diaryPieceDao.markDiariesDeleted(
    [...welcomeEntries, ...idsOf(({ deleted }) => deleted)],
    true,
    clock.now,
  )
  db.diaryPieceDao.deleteDiariesForGood(welcomeEntries, clock.now)
  return idsOf(({ pinned }) => pinned)
}

/** Returns the database columns of a sample entry that depend neither on the time nor on other rows. */
function columnsOf(
  { mood = '', weather, place, star, isCapsule, blur }: SampleEntry,
  language: Language,
): DiaryPieceCompanion {
  const location = place ? textIn(samplePlaces[place], language) : ''
  const extra = place ? { location: DiaryLocationExtra.of({ source: 'manual', name: location }) } : {}
  return {
    mood: /^[go]_/.test(mood) ? `assets/images/${mood}.png` : mood,
    weather: weather ?? '',
    location,
    extra: DiaryExtra.toDbJson(DiaryExtra.of(extra)),
    star,
    isCapsule,
    blur: blur ?? false,
    image: '',
    thought: '',
  }
}

const textIn = ([en, zh]: BilingualText, language: Language) => (language === 'en' ? en : zh)
