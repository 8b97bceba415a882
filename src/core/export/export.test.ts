/*
 * Drives exports the way the app does, through `home.api.export`, and checks what the archives
 * contain and what an import makes of them. `diaryToExport` fills a new device with the shared
 * `rows` and their files, and its `toMarkdown` and `toHtml` start a job, wait for its end and
 * unpack the archive into a map from path to text. Many tests then import the archive into the
 * same device, which must change nothing, or into a second one, which must end up with the same
 * entries. Clock, language and time zone belong to the whole process, so changing them in one test
 * can affect the next.
 */
import { randomBytes } from 'node:crypto'
import { mkdir, readdir, readFile, symlink, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { type ExportOutcome, exportJobKind } from '#common/jobs/export_job.ts'
import type { Job } from '#common/jobs/job.ts'
import type { MarkdownExportOptions } from '#common/records/export/export_options.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { setCurrentLanguage } from '#common/texts/language.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { RowsByTable } from '#core/db/app_db.ts'
import { bodyOf, rowOf } from '#core/db/test_diary.ts'
import { mountSmallDisk } from '#core/files/test_disk.ts'
import { readArchivedText } from '#core/import/archive/archived_file.ts'
import { openArchive } from '#core/import/archive/open_archive.ts'
import { openImportDevice } from '#core/import/test_import.ts'
import { Jobs } from '#core/jobs/jobs.ts'

const { diary, media, comment, tag, rel } = rowOf
/**
 * Months count from 0 here, so 2 is March, and the minutes are fixed: `at(5, 9)` is 5 March 2024,
 * 09:30 in local time.
 */
const at = (day: number, hour: number) => new Date(2024, 2, day, hour, 30).getTime() as Instant
/**
 * An entry stores its calendar day and its moment separately. Entry `c` below overrides just the
 * day, and so is exported as 12/31/2023 with the clock time 07:30 of its March moment.
 */
const onDay = (day: number, hour: number) => ({ date: CalendarDay.of(2024, 3, day), time: at(day, hour) })
/**
 * The `name` in this extra JSON is what `mediaKeys` in the text refer to, so `k1` and `k2` tie the
 * two pictures to the place of `group`.
 */
const key = (name: string) => DiaryMediaExtra.toJsonText(DiaryMediaExtra.of({ name, isInDiary: true }))
const group = { 'media-group': '{"mediaKeys":["k1","k2"],"mediaType":"image"}' }
const card = { 'super-link': '{"url":"https://a.example","title":"A page"}' }

/**
 * Three entries are live and `gone` is deleted, so counts over the whole range start from 3. The
 * relation `a#lost` names a tag without a row, which must not show up in an export. Entry `c` has
 * an empty text, and `b` has a mood picture instead of an emoji.
 */
const rows: RowsByTable = {
  diaries: [
    diary('a', {
      ...onDay(5, 9),
      mood: '😀',
      weather: 'rain',
      location: 'Old harbour',
      thoughtCount: 1,
      event: JSON.stringify([
        { insert: 'Sea\nwind\n' },
        { insert: group },
        { insert: '\n' },
        { insert: card },
        { insert: '\nhome\n' },
      ]),
    }),
    diary('b', {
      ...onDay(5, 7),
      mood: 'assets/images/g_smile.png',
      event: '[{"insert":"early *bird*\\n"}]',
    }),
    diary('c', { ...onDay(20, 7), date: CalendarDay.of(2023, 12, 31), event: '' }),
    diary('gone', { ...onDay(5, 8), deleted: true }),
  ],
  tags: [tag('friends'), tag('Wen', { parentTagId: 'friends' }), tag('sea')],
  rels: [rel('a#Wen'), rel('a#sea', { createTime: at(6, 1) }), rel('a#lost')],
  comments: [comment('note', 'a', { comment: 'yes\nno', createTime: at(6, 10) })],
  medias: [
    media('1.jpg', { diary: 'a', extra: key('k1') }),
    media('2 b.jpg', { diary: 'a', extra: key('k2'), position: 1 }),
    media('rain.mp3', { diary: 'a', mediaType: 2, position: 2, name: 'Rain & "wind"' }),
    media('list.txt', { diary: 'a', mediaType: 3, position: 3 }),
    media('note.jpg', { comment: 'note' }),
  ],
}

/**
 * `more` is added to the shared rows and replaces none of them, so expected numbers in the tests
 * include the entries `a`, `b` and `c`.
 */
async function diaryToExport(more: RowsByTable = {}) {
  const home = await openImportDevice()
  home.db.add(rows)
  home.db.add(more)
  // The content of a file is its own name, so a test can tell from the unpacked text which file
  // was stored.
  for (const name of ['1.jpg', '2 b.jpg', 'rain.mp3', 'list.txt', 'note.jpg'])
    await writeFile(home.image(name), name)
  // A mood such as `assets/images/g_smile.png` is looked up by its last part in this folder, not
  // under the path in the row.
  await mkdir(home.image('mood_images'), { recursive: true })
  await writeFile(home.image('mood_images/g_smile.png'), 'smile')
  const jobs = home.locator.get(Jobs)
  // The cast holds once an export has been started. Before that, `find` returns undefined.
  const latest = () => jobs.list().find(({ kind }) => kind === exportJobKind.name) as Job<ExportOutcome>
  // The range covers the days of the live entries in `rows`, from 31 December 2023 to 5 March
  // 2024. Rows that a test adds need a day inside it to be exported.
  const defaults: MarkdownExportOptions = {
    startDate: CalendarDay.of(2023, 1, 1),
    endDate: CalendarDay.of(2024, 3, 31),
    orderDesc: false,
    filterTagIds: [],
    exportFileType: 'all',
    flavour: 'plain',
  }
  // Turns the outcome of the job into a promise, so that tests can await an export or expect it to
  // reject.
  const end = async () => {
    await vi.waitUntil(() => latest().status !== 'running', { interval: 2 })
    const { result, reason } = latest()
    // A job that failed or was cancelled has no result. The tests match this text, for example
    // `failed errorNoSpace`.
    if (!result) throw new Error(`${latest().status} ${reason}`)
    // With no entries to export, the job succeeds with an empty path, and there is no archive to
    // open.
    if (!result.path) return { ...result, texts: {} }
    const { files, close } = await openArchive(result.path, '')
    // The files must be read before `close`. Reading pictures and sounds as text works because the
    // fixtures contain plain text.
    const texts = Object.fromEntries(
      await Promise.all(files.map(async (file) => [file.path, await readArchivedText(file)])),
    )
    await close()
    return { ...result, texts }
  }
  // `Object.assign` extends the device itself and returns it, so `home` keeps its database,
  // folders and import methods.
  return Object.assign(home, {
    toMarkdown(options: Partial<MarkdownExportOptions> = {}) {
      home.api.export.startMarkdown({ ...defaults, ...options })
      return end()
    },
    toHtml() {
      home.api.export.startHtml(defaults)
      return end()
    },
    count: (options: Partial<MarkdownExportOptions>) => home.api.export.count({ ...defaults, ...options }),
  })
}

test('exports entries, tags and comments as Markdown with their media files', async () => {
  // The file names below contain `9_7` for 01:07 UTC, so the tests expect a local time zone eight
  // hours ahead of UTC.
  startClockAt('2024-03-31T01:07:03.123Z')
  // The clock is shared, so later tests would otherwise run with the shifted time.
  onTestFinished(() => setClockOffset(0))
  const home = await diaryToExport()
  const { texts, path, message } = await home.toMarkdown()
  expect(message).toBe('Export success')
  expect(path).toMatch(/\/CalvorinDiary_2024_3_31_9_7_\d+\.zip$/)
  // Keys keep the order of the files in the archive, so this also checks that the Markdown text
  // comes before the media.
  const [name = '', ...others] = Object.keys(texts)
  expect(name).toMatch(/^CalvorinDiary_2024_3_31_9_7_\d+\.md$/)
  expect(others.sort()).toEqual([
    'media/1.jpg',
    'media/2 b.jpg',
    'media/list.txt',
    'media/note.jpg',
    'media/rain.mp3',
    'mood/g_smile.png',
  ])
  // Entries come in the order of day and time: `c`, then `b` at 07:30, then `a` at 09:30. Spaces
  // at line ends count, since two of them are a line break in Markdown. The text also pins the
  // escaping: `*bird*` gets backslashes, the space in `2 b.jpg` becomes `%20`, and quotes in a
  // title become `&quot;`.
  expect(texts[name]).toBe(`[TOC]

# 2023 Year
## 12/2023
### 12/31/2023
Time：\`07:30\` 




# 2024 Year
## 3/2024
### 3/5/2024
Time：\`07:30\` \`Mood\` 
<img src="./mood/g_smile.png" width=80 align=left />



early \\*bird\\*

<br clear="left" />




Time：\`09:30\` \`Mood: 😀\` \`Weather: Rain\` \`Location: Old harbour\` 

**Tag**: #friends/Wen #sea 

Sea  
wind

<img src="./media/1.jpg" width=200 align=left />

<img src="./media/2%20b.jpg" width=200 align=left />

[A page](https://a.example)  
home

<audio src="./media/rain.mp3" title="Rain &amp; &quot;wind&quot;" controls="controls" />

<a href="./media/list.txt" target="_blank">list.txt</a>



<br clear="left" />

**Comment**
> 3/6/2024 10:30  
> yes  
> no

<img src="./media/note.jpg" width=200 align=left />



<br clear="left" />






`)
})

test('includes both ends of the date range, and the child tags of a tag', async () => {
  const home = await diaryToExport()
  const [first, last] = [CalendarDay.of(2023, 12, 31), CalendarDay.of(2024, 3, 5)]
  // The range starts on the day of `c` and ends on the day of `a` and `b`, so 3 needs both ends to
  // be included. The deleted entry of 5 March isn't counted.
  expect(home.count({ startDate: first, endDate: last })).toBe(3)
  expect(home.count({ startDate: last, endDate: last })).toBe(2)
  // A reversed range selects nothing, and its ends aren't swapped.
  expect(home.count({ startDate: last, endDate: first })).toBe(0)
  // Entry `a` has the tag `Wen`, not `friends` itself, and is found through the parent.
  expect(home.count({ filterTagIds: ['friends'] })).toBe(1)
  expect((await home.toMarkdown({ filterTagIds: ['none'] })).message).toBe('No diaries')
})

// The number is how many Markdown files the archive must contain. The entries lie on two days,
// which are also in two months and two years, so each way of splitting gives 2.
test.each([
  ['plain', 'all', 1],
  ['obsidian', 'all', 1],
  ['plain', 'oneYearOneFile', 2],
  ['plain', 'oneMonthOneFile', 2],
  ['obsidian', 'oneDayOneFile', 2],
] as const)(
  'imports its own export without loss: %s Markdown, %s',
  async (flavour, exportFileType, count) => {
    const home = await diaryToExport()
    const before = home.entries()
    // Newest first is not the default order, so this also shows that the import doesn't depend on
    // the order of entries.
    const { path, texts } = await home.toMarkdown({ flavour, exportFileType, orderDesc: true })
    expect(Object.keys(texts).filter((name) => name.endsWith('.md'))).toHaveLength(count)
    const archive = await readFile(path)
    // First the archive is imported into the diary from which it was exported. This must change nothing.
    expect(await home.importFile('markdownArchive', 'a.zip', archive)).toBe('Import completed: 3 diaries')
    expect(home.entries()).toEqual(before)

    // Many editors remove the whitespace at the end of lines and change the number of empty lines. The import must accept such
    // a text.
    const tidyLikeEditor = (text: string) =>
      text
        .replace(/^(\[TOC\])\n\n/, '')
        .replace(/ +$/gm, '')
        .replace(/^(#.*|\*\*Comment\*\*)\n/gm, '\n$1\n\n')
        .replace(/\n{3,}/g, '\n\n')
    // The fake media files go through the same function, which leaves them as they are, since
    // their names have no spaces at the end and no line breaks.
    const edited = Object.entries<string>(texts).map(([name, text]) => [name, tidyLikeEditor(text)])
    // One device serves both rounds. The first fills it from the archive, and the second imports
    // the edited texts over the same entries, so an entry that isn't recognized would appear
    // twice.
    const other = await openImportDevice()
    for (const content of [archive, Object.fromEntries(edited)]) {
      expect(await other.importFile('markdownArchive', 'a.zip', content)).toBe('Import completed: 3 diaries')
      // Drops the number at the end of an entry's summary, and accepts one known change: a link
      // card is an embedded object in the original, but comes back from Markdown as text with its
      // title, `A page`.
      const words = (entries: readonly string[]) =>
        entries.map((entry) => entry.replace(/ \| \d+$/, '').replace('￼/￼', '￼/A page'))
      expect(words(other.entries())).toEqual(words(before))
      const sound = other.db.row(diaryMediaTable, "WHERE path = 'rain.mp3'")
      // Plain Markdown carries the name of a sound in the `title` attribute. After an Obsidian
      // export, the file name takes its place.
      expect(sound?.name).toBe(flavour === 'plain' ? 'Rain & "wind"' : 'rain.mp3')
      // The list stays the same in the second round, so importing again stores no second copy of a
      // file.
      expect(await other.images()).toEqual(['1.jpg', '2 b.jpg', 'list.txt', 'note.jpg', 'rain.mp3'])
    }
  },
)

test('imports exported tags with their parents, whatever characters their names contain', async () => {
  // Two tags are called `Paris`, one of them under `France`, so a name alone doesn't identify a
  // tag.
  const tags = [tag('France'), tag('1', { tag: 'Paris', parentTagId: 'France' }), tag('2', { tag: 'Paris' })]
  // These names contain the characters that structure the tag line, as in `#friends/Wen #sea`. The
  // single tag `France/Paris` must not turn into the child `Paris` of `France`.
  const unusualTags = ['France/Paris', 'a #1', 'C#', 'back\\slash/'].map((name, n) =>
    tag(`${n + 3}`, { tag: name }),
  )
  // The rising times give the relations a defined order, which the comparison below relies on.
  const rels = [...tags, ...unusualTags].map(({ id }, n) => rel(`c#${id}`, { createTime: n as Instant }))
  const home = await diaryToExport({ tags: [...tags, ...unusualTags], rels })
  const { path } = await home.toMarkdown()
  const other = await openImportDevice()
  // Compares pairs of parent name and tag name, since ids may differ between the devices.
  const tagsOf = ({ db }: typeof other) => {
    const names = new Map(db.diaryTagDao.getUnDeletedTags().map((tag) => [tag.id, tag]))
    // Finds entry `c` by its short text. The texts of `a` and `b` are longer than 20 characters.
    const entry = db.diaryPieceDao.getDiaries().find(({ event }) => event.length < 20)
    return entry?.rels.map(({ tagId }) => {
      const { tag, parentTagId } = names.get(tagId) ?? {}
      return [names.get(parentTagId ?? '')?.tag, tag]
    })
  }
  // In the second round the tags already exist and must be found again, not added.
  for (let time = 0; time < 2; time++) {
    await other.importFile('markdownArchive', 'a.zip', await readFile(path))
    expect(tagsOf(other)).toEqual(tagsOf(home))
  }
  // Without this check, the comparison above would also pass if no entry were found, since both
  // sides would be undefined.
  expect(tagsOf(home)).toHaveLength(7)
})

test('exports and imports a live photo with its video', async () => {
  // A live photo is one row with two files: the picture in `path` and its video in
  // `thumbnailPath`.
  const livePhoto = { mediaType: 4, thumbnailPath: 'waves.mp4' }
  const home = await diaryToExport({ medias: [media('sea.jpg', { diary: 'c', ...livePhoto })] })
  for (const name of ['sea.jpg', 'bay.jpg', 'waves.mp4']) await writeFile(home.image(name), name)
  const html = await home.toHtml()
  expect(html.texts['data/media/waves.mp4']).toBe('waves.mp4')
  expect(html.texts['data/diaries.js']).toContain('"video":"data/media/waves.mp4"')

  const archive = await readFile((await home.toMarkdown()).path)
  const other = await openImportDevice()
  // Covers the device that the archive came from, an empty device, and the same device once it has
  // the photo.
  for (const device of [home, other, other]) {
    const { db, image, images } = device
    const before = await images()
    await device.importFile('markdownArchive', 'a.zip', archive)
    const row = db.row(diaryMediaTable, "WHERE path = 'sea.jpg'")
    expect(row?.mediaType).toBe(4)
    expect(await readFile(image(row?.thumbnailPath ?? ''), 'utf8')).toBe('waves.mp4')
    // An empty device must gain files. One that already has them must keep exactly the same list.
    if (before.length > 0) expect(await images()).toEqual(before)
  }

  // This photo belongs to a comment and shares its video with `sea.jpg`. In the Markdown archive
  // the video is named after the photo, `bay.jpg.mp4`, while the web pages above keep `waves.mp4`.
  home.db.add({ medias: [media('bay.jpg', { comment: 'note', ...livePhoto })] })
  expect((await home.toMarkdown()).texts['media/bay.jpg.mp4']).toBe('waves.mp4')
})

test('exports and imports a large video completely', async () => {
  const home = await diaryToExport()
  // The numbers from 0 to 999999 with spaces between them make 6,888,889 characters. No part
  // repeats another, so a lost or swapped piece would show.
  const videoContent = Array.from({ length: 1_000_000 }, (_, index) => index).join(' ')
  await writeFile(home.image('rain.mp3'), videoContent)
  const other = await openImportDevice()
  await other.importFile('markdownArchive', 'a.zip', await readFile((await home.toMarkdown()).path))
  // Compares with `===` so that a failure doesn't print a difference of several megabytes.
  expect((await readFile(other.image('rain.mp3'), 'utf8')) === videoContent).toBe(true)
})

test('keeps a heading at the end of an entry, in both languages', async () => {
  // Quill stores a heading as an attribute of the line break that follows it, not of the words.
  const title = [{ insert: 'Lake' }, { insert: '\n', attributes: { header: 1 } }]
  // Entries on consecutive days and in two months put this heading directly before the day, month
  // and year headings of the export, which the import must not confuse with it.
  const titled = (id: string, day: number, month = 3) =>
    diary(id, { event: JSON.stringify(title), date: CalendarDay.of(2024, month, day), time: at(1, 10) })
  const home = await diaryToExport({
    diaries: [titled('1', 1), titled('2', 2), titled('3', 3), titled('4', 1, 2)],
  })
  for (const language of ['en', 'zh'] as const) {
    const other = await openImportDevice()
    setCurrentLanguage(language)
    await other.importFile('markdownArchive', 'a.zip', await readFile((await home.toMarkdown()).path))
    expect(other.entries().filter((entry) => entry.endsWith('| Lake | 4'))).toHaveLength(4)
    // The four entries with a heading and the three from `rows`.
    expect(other.entries()).toHaveLength(7)
  }
})

test('duplicates no entry when an export is imported in another time zone', async () => {
  const home = await diaryToExport()
  // Leaves out entry `c`, so the archive contains `a` and `b`.
  const { path } = await home.toMarkdown({ startDate: CalendarDay.of(2024, 1, 1) })
  onTestFinished(() => void vi.unstubAllEnvs())
  // The same moment now has another local time: 09:30 on 5 March, eight hours ahead of UTC, is
  // 20:30 on 4 March in New York.
  vi.stubEnv('TZ', 'America/New_York')
  // Read after the change of zone, so that both lists show their times in the same zone.
  const before = home.entries()
  await home.importFile('markdownArchive', 'a.zip', await readFile(path))
  // Equal arrays have equal lengths, so an added entry fails this too.
  expect(home.entries().map((entry) => entry.split(' | ')[1])).toEqual(
    before.map((entry) => entry.split(' | ')[1]),
  )
})

test('changes no text of another app’s diary when an export is imported', async () => {
  const home = await diaryToExport()
  // The line break and the tab inside the quoted text are whitespace that Markdown may not carry
  // over exactly.
  const notes = 'record_date,date,content,bullet_id\n2024-03-06 08:00:00,,"Verse\n\tapart",n'
  await home.importFile('xinGuang', 'a.csv', notes)
  const known = home.db.diaryPieceDao.queryDiaryById('n')
  // Makes sure that the tab was stored, in its JSON form, before the round trip is tested.
  expect(known?.event).toContain('\\tapart')
  await home.importFile('markdownArchive', 'a.zip', await readFile((await home.toMarkdown()).path))
  // The whole row must be equal, so the import may not replace the stored text with the one from
  // the archive.
  expect(home.db.diaryPieceDao.queryDiaryById('n')).toEqual(known)
})

test('recognizes an entry that an earlier version has imported with leftover export markup', async () => {
  const home = await diaryToExport()
  const archive = await readFile((await home.toMarkdown()).path)
  const mark = JSON.stringify({ insert: '\n<br clear="left" />\n' })
  // `$[#]` is the place after the last element, so this appends one more piece to the text.
  // `json(?)` makes it an object instead of a string. The archive was made before, so it has the
  // text without the markup.
  home.db.run("UPDATE vomo_diary_piece SET event = json_insert(event, '$[#]', json(?)) WHERE id = 'a'", mark)
  await home.importFile('markdownArchive', 'a.zip', archive)
  // An entry `a` that isn't recognized would be added again and make 4.
  expect(home.entries()).toHaveLength(3)
})

test('imports entries of the same minute separately, even with equal or empty texts', async () => {
  // `happy`, `sad` and `sea` have no words and differ in mood or picture, while `water` and `more`
  // are equal in everything but their id.
  const at8 = { ...onDay(5, 8), event: '[{"insert":"\\n"}]' }
  const home = await diaryToExport({
    diaries: [
      diary('happy', { ...at8, mood: '😀' }),
      diary('sad', { ...at8, mood: '😢' }),
      diary('sea', at8),
      diary('water', { ...at8, event: '[{"insert":"water\\n"}]' }),
      diary('more', { ...at8, event: '[{"insert":"water\\n"}]' }),
    ],
    medias: [media('sea.jpg', { diary: 'sea' })],
  })
  await writeFile(home.image('sea.jpg'), 'sea')
  const before = home.entries()
  const archive = await readFile((await home.toMarkdown()).path)
  const other = await openImportDevice()
  for (const device of [home, other, other]) {
    await device.importFile('markdownArchive', 'a.zip', archive)
    // Keeps the entries of 08:30 and drops the number at the end of their summaries.
    const entriesAt8 = (entries: readonly string[]) =>
      entries.filter((entry) => entry.includes('08:30')).map((entry) => entry.replace(/ \| \d+$/, ''))
    // Sorted, because entries of the same minute have no order to rely on. Sorting keeps
    // duplicates, so both `water` entries must be there.
    expect(entriesAt8(device.entries()).toSorted()).toEqual(entriesAt8(before).toSorted())
  }
})

test('exports all entries of a long diary', async () => {
  // Entries are read in batches, so a long diary shows whether one is lost between two batches.
  const many = Array.from({ length: 250 }, (_, index) =>
    diary(`${index}`, { event: bodyOf(`Day ${index}.`) }),
  )
  const home = await diaryToExport({ diaries: many })
  for (const { texts } of [await home.toMarkdown(), await home.toHtml()]) {
    const days =
      Object.values(texts)
        .join('')
        .match(/Day \d+\b/g) ?? []
    // Counts different numbers, so a text that appears twice in an archive can't hide a lost one.
    expect(new Set(days).size).toBe(many.length)
  }
})

test('lists tags under their parents and with their entries in exported pages', async () => {
  // `Ola` has no entry, yet it must be listed, under its parent and before `Wen`.
  const home = await diaryToExport({ tags: [tag('Ola', { parentTagId: 'friends' })] })
  const { texts } = await home.toHtml()
  // The data file is a script and not plain JSON, so the names are picked out with a pattern.
  const names = [...String(texts['data/tags.js']).matchAll(/"fullTag":"([^"]*)"/g)].map(([, name]) => name)
  expect(names).toEqual(['friends', 'friends/Ola', 'friends/Wen', 'sea'])
  expect(texts['data/diaries.js']).toContain('"tags":["friends/Wen","sea"]')
})

test('leaves out only an entry that can’t be exported', async () => {
  // A JavaScript date ends at 8.64e15 milliseconds, so 1e18 is invalid and rendering throws. The
  // day of the entry is valid, so it still passes the date filter.
  const home = await diaryToExport({
    diaries: [diary('timeless', { ...onDay(5, 1), time: 1e18 as Instant })],
  })
  for (const { texts, message } of [await home.toMarkdown(), await home.toHtml()]) {
    // `tryRender` catches the error and counts the entry by its id. The message speaks of a file
    // for entries too.
    expect(message).toBe('Exported, but 1 file is missing in the diary')
    expect(Object.values(texts).join('')).toContain('Old harbour')
  }
})

test('exports no files from outside the diary', async () => {
  // Three paths lead out of the media folders by themselves, `link.jpg` does so through a link,
  // and `missing.jpg` has no file.
  const home = await diaryToExport({
    diaries: [
      diary('thief', { ...onDay(1, 1), event: '[{"insert":{"image":"missing.jpg"}},{"insert":"\\n"}]' }),
    ],
    medias: [
      '../db.sqlite',
      '/etc/passwd',
      'link.jpg',
      'image/../../support/secrets.json',
      'missing.jpg',
    ].map((path) => media(path, { diary: 'thief' })),
  })
  // The path of this link lies in the image folder, so its target shows only once the link is
  // resolved.
  await symlink('/etc/passwd', home.image('link.jpg'))
  const { texts, message } = await home.toMarkdown()
  // Four refused files and the missing one. `missing.jpg` is in the text and in a row, but skipped
  // names are kept in a set and count once.
  expect(message).toBe('Exported, but 5 files are missing in the diary')
  // The Markdown text, the five media files from `rows` and the mood picture.
  expect(Object.keys(texts)).toHaveLength(7)
  const html = await home.toHtml()
  expect(html.message).toBe(message)
  expect(Object.keys(html.texts).filter((name) => name.startsWith('data/media/'))).toHaveLength(5)
})

test('deletes the unfinished archive when the user stops an export', async () => {
  const many = Array.from({ length: 3000 }, (_, n) => diary(`many${n}`, onDay(6, 1)))
  const home = await diaryToExport({ diaries: many })
  // Not awaited, so that the job can be cancelled while it runs.
  const stopped = home.toMarkdown()
  const jobs = home.locator.get(Jobs)
  const [job] = jobs.list()
  if (job) jobs.cancel(job.id)
  await expect(stopped).rejects.toThrow('cancelled')
  // The finished export would be here, and so would a partial one, if it weren't removed.
  expect(await readdir(join(home.home, 'documents/export'))).toEqual([])
})

test('fails with a message on a full disk, and leaves no unfinished file', async ({ skip }) => {
  const home = await diaryToExport()
  // Random bytes can't be compressed, so the two pictures need about 1.8 MB on a disk of 1 MB.
  await writeFile(home.image('1.jpg'), randomBytes(900_000))
  await writeFile(home.image('2 b.jpg'), randomBytes(900_000))
  const folder = join(home.home, 'documents/export')
  await mkdir(folder)
  mountSmallDisk(folder, '1m', skip)
  // Other errors of a file are counted and skipped, but `logSkipped` throws again on a full disk,
  // so the whole job fails.
  await expect(home.toMarkdown()).rejects.toThrow('failed errorNoSpace')
  await expect(home.toHtml()).rejects.toThrow('failed errorNoSpace')
  expect(await readdir(folder)).toEqual([])
})

test('exports old pictures that only the text refers to, but no deleted ones', async () => {
  // The first picture has a file, the second is marked as deleted, and the third has no file.
  const paths = ['image/old/a b.jpg', 'image/gone.jpg', 'image/lost.jpg']
  const home = await diaryToExport({
    diaries: [
      diary('old', {
        ...onDay(6, 9),
        event: JSON.stringify({
          ops: [...paths.map((image) => ({ insert: { image } })), { insert: 'sea\n' }],
        }),
      }),
      // A later edit has turned the picture of this entry into a media group.
      diary('later', {
        ...onDay(7, 9),
        event: QuillDocumentHelper.migrateImageEmbedsToMediaGroup(
          JSON.stringify([{ insert: { image: 'image/old/c.jpg' } }, { insert: 'lake\n' }]),
        ),
      }),
    ],
    medias: [media('gone.jpg', { diary: 'old', deleted: true })],
  })
  // `old/` must exist before the files are written into it. These two pictures have no row in the
  // media table.
  await mkdir(home.image('old'))
  await writeFile(home.image('old/a b.jpg'), 'old')
  await writeFile(home.image('old/c.jpg'), 'older')
  await writeFile(home.image('gone.jpg'), 'gone')
  for (const { texts, message } of [await home.toMarkdown(), await home.toHtml()]) {
    expect(Object.values(texts)).toEqual(expect.arrayContaining(['old', 'older']))
    expect(Object.values(texts)).not.toContain('gone')
    expect(Object.values(texts).join()).not.toContain('"ops"')
    // Counts `lost.jpg`. The deleted picture is left out without being reported, since its row
    // matches by file name.
    expect(message).toContain('1 ')
    // The exported web pages show only pictures that are listed in their data file.
    const data = texts['data/diaries.js']
    // A Markdown archive has no such data file. In the web pages, the two entries are `a b.jpg`
    // and `c.jpg`.
    if (data) expect(data.match(/"key":"image\/old\/[^"]+"/g)).toHaveLength(2)
  }
})
