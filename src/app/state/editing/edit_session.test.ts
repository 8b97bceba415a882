import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import fc from 'fast-check'
import type Delta from 'quill-delta'
import { expect, onTestFinished, test, vi } from 'vitest'
import { ConnectionLost, connectionState } from '#app/bridge/connection.ts'
import { core, setCallTransport } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { toast } from '#app/layers/toast_helper.ts'
import type { NewDiary } from '#app/navigation/pages.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { parseInserts } from '#common/body/body_inserts.ts'
import { mergeBodies } from '#common/body/concurrent_edits/merge_bodies.ts'
import { EditorBodyCodec } from '#common/body/editor_body_codec.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import { DiaryDraft } from '#common/records/legacy/diary_draft.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import { Tag } from '#common/records/tags/tag.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { formatLocalTimestamp } from '#common/time/wall_clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { diaryEditInfoProvider } from './diary_edit_info.ts'
import { editMediasProvider } from './edit_medias.ts'
import type { TextEditor } from './edit_session.ts'
import { editPhotoMetadataProvider } from './photo_metadata.ts'
import { recoverUnsavedEntries } from './recover_unsaved_entries.ts'
import { editTagsProvider } from './tags_of_edited_entry.ts'

// This test has no page that could show the occasional questions after writing.
vi.mock('#app/state/questions/ask_after_writing.ts', () => ({ askAfterWriting: async () => {} }))

/** An editor whose text is a plain list of lines. A line is text or a group of photos. */
class Text implements TextEditor {
  lines: readonly string[]
  #isChanged = false

  constructor(lines: readonly string[]) {
    this.lines = lines
  }

  get body(): string {
    if (this.lines.length === 0) return ''
    return JSON.stringify(this.lines.flatMap((line) => [JSON.parse(line), { insert: '\n' }]))
  }

  write(lines: readonly string[]): void {
    this.lines = lines
    this.#isChanged = true
  }

  takeChanges(): string | undefined {
    if (!this.#isChanged) return undefined
    this.#isChanged = false
    return this.body
  }

  async mergeText(known: string, elsewhere: string): Promise<void> {
    this.write(linesOf(mergeBodies(known, this.body, elsewhere)))
  }
}

/** Starts a core with an editor, and returns what a test needs to write an entry. */
async function openWriter() {
  const real = await startInProcessCore()
  connectionState.value = 'open'
  const info = real.container.notifier(diaryEditInfoProvider)
  const medias = real.container.notifier(editMediasProvider)
  // Faults by the name of the core's method. Each fault replaces the normal answer to one call.
  const faults = new Map<string, ((answer: () => Promise<unknown>) => Promise<unknown>)[]>()
  setCallTransport((name, args) => {
    const fault = faults.get(name)?.shift()
    const answer = () => real.call(name, args)
    return fault ? fault(answer) : answer()
  })

  let picked = 0
  // Each entry gets its own `Text`. Photos that are still being copied may read it after the user has left the entry.
  let text = new Text([])
  const attach = (lines: readonly string[]) => {
    text = new Text(lines)
    info.attachEditor(text)
  }

  return {
    ...real,
    info,
    medias,
    faults,
    body: () => text.body,
    lines: () => text.lines,
    write: (lines: readonly string[]) => text.write(lines),
    begin(start: NewDiary = {}) {
      info.create(start)
      attach([])
    },
    async reopen(id: string) {
      info.end()
      await info.open({ ...(real.container.read(diaryEditInfoProvider) as Diary), id })
      attach(linesOf(real.container.read(diaryEditInfoProvider)?.event ?? ''))
    },
    shown: () => real.container.read(diaryEditInfoProvider) as Diary,
    /** Creates a photo. All of them have the same file name. */
    async photo(isInDiary: boolean): Promise<DiaryMedia> {
      const folder = join(real.home, 'tmp/picked', String(++picked))
      await mkdir(folder, { recursive: true })
      const path = join(folder, 'IMG_0001.JPG')
      await writeFile(path, `photo ${picked}`)
      const extraInfo = DiaryMediaExtra.of({ name: `IMG_${picked}.JPG`, isInDiary })
      const size = `photo ${picked}`.length
      return DiaryMedia.of({ name: 'IMG_0001.JPG', path, mediaType: 'image', size, extraInfo })
    },
    contentOf: ({ path }: DiaryMedia) => readFile(join(real.home, 'documents/image', path), 'utf8'),
  }
}

function linesOf(body: string): string[] {
  const lines: string[] = []
  const add = (line: Delta) => {
    const pieces = line.length() > 0 ? (parseInserts(EditorBodyCodec.encode(line)) ?? []) : [{ insert: '' }]
    lines.push(...pieces.map((piece) => JSON.stringify(piece)))
  }
  EditorBodyCodec.decode(body).eachLine(add)
  return lines
}

type Writer = Awaited<ReturnType<typeof openWriter>>

/** What the user has done so far. The tests compare the stored entry with this. */
interface Memory {
  star: number
  tags: readonly string[]
  photos: readonly {
    readonly key: string
    readonly content: string
    readonly isInDiary: boolean
    /** New name of the photo. Only set if the user has renamed it. */
    readonly name?: string
  }[]
  removedPhotos: Memory['photos']
  /** Keys of all photos that were ever in the text. */
  wereInText: readonly string[]
  before: readonly string[]
}

const words = (text: string) => JSON.stringify({ insert: text })
const group = (key: string) =>
  JSON.stringify({ insert: { 'media-group': JSON.stringify({ mediaKeys: [key], mediaType: 'image' }) } })
const pause = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds))

/** Adds a line to the stored version of the open entry, as the merge with another device does. */
function writeElsewhere({ locator, shown }: Writer, line: string, values: Partial<Diary> = {}): void {
  const { queryDiaryById, saveDiary } = locator.get(AppDb).diaryPieceDao
  const stored = queryDiaryById(shown().id)
  if (!stored) return
  const event = JSON.stringify([...(parseInserts(stored.event) ?? []), { insert: `${line}\n` }])
  saveDiary({ ...stored, ...values, event }, stored)
}

/**
 * Simulates that the browser ends the page, and that the next page saves what the first one has left. Returns the stored entry.
 */
async function endPage({ info, shown }: Writer): Promise<Diary | null> {
  const left = { ...localStorage }
  const { id } = shown()
  info.end()
  Object.assign(localStorage, left)
  await recoverUnsavedEntries(info.onRecovered)
  return core.diaryPieceDao.queryDiaryById(id)
}

const lake = DiaryLocationExtra.typed('Lake', 0 as Instant)

let moods = 0

// Actions of the user, and faults that happen meanwhile. Each written line is a single word. Merges compare texts word by word,
// so they would treat a similar line as an edit of the same one.
const actions: Readonly<Record<string, (writer: Writer, memory: Memory, n: number) => unknown>> = {
  type({ lines, write }, memory, n) {
    memory.before = lines()
    write([...lines(), words(`line${n}`)])
  },
  deleteLine({ lines, write }, memory, n) {
    memory.before = lines()
    write(lines().toSpliced(n % (lines().length || 1), 1))
  },
  undo: ({ write }, memory) => write(memory.before),
  star({ info }, memory, n) {
    memory.star = n % 6
    info.changeStar(memory.star)
  },
  tags({ info }, memory, n) {
    memory.tags = [['a', 'b'], ['b', 'a'], ['c'], []][n % 4] ?? []
    info.chooseTags(memory.tags)
  },
  async photo({ photo, info, medias, lines, write }, memory, n) {
    const isInDiary = n % 2 === 0
    const picked = await photo(isInDiary)
    const key = mediaKeyOf(picked)
    memory.photos = [...memory.photos, { key, isInDiary, content: await readFile(picked.path, 'utf8') }]
    medias.addMedias([picked])
    if (!isInDiary) return
    memory.wereInText = [...memory.wereInText, key]
    write([...lines(), group(key)])
    // The real page also stores the unsaved text after it has inserted a group of photos.
    info.storeUnsavedText()
  },
  removePhoto({ medias, shown }, memory, n) {
    const attached = memory.photos.filter(({ isInDiary }) => !isInDiary)
    const gone = attached[n % (attached.length || 1)]
    const media = shown().medias.find((media) => mediaKeyOf(media) === gone?.key)
    if (media) medias.removeImage(media)
    if (!gone) return
    memory.photos = memory.photos.filter((photo) => photo !== gone)
    // If a recovery brings the removed photo back, the photo may have its name from before the last save.
    const { name: _, ...photo } = gone
    memory.removedPhotos = [...memory.removedPhotos, photo]
  },
  /** Renames a photo. The file may still be copied while the user is typing the name. */
  async rename({ medias, shown }, memory, n) {
    const [media] = shown().medias
    await pause(n % 40)
    if (!media) return
    const name = `name ${n}`
    medias.updateMedias([{ ...media, name }])
    memory.photos = memory.photos.map((one) => (one.key === mediaKeyOf(media) ? { ...one, name } : one))
  },
  autoSave: ({ info }) => info.autoSave(),
  wait: (_, __, n) => pause(n % 12),
  slowCopy: ({ faults }, _, n) =>
    faults.set('media.saveToLocal', [
      (answer) => pause(n % 30).then(answer),
      (answer) => pause(3).then(answer),
    ]),
  /** The user continues to write while a save is being sent, or while its answer is on the way. */
  slowSave: ({ faults }, _, n) =>
    faults.set('diaryPieceDao.saveDiary', [
      (answer) => pause(n % 15).then(answer),
      async (answer) => {
        const saved = await answer()
        await pause(n % 15)
        return saved
      },
    ]),
  fullDisk: ({ faults }, _, n) => {
    const fail = () => Promise.reject(new Error('ENOSPC'))
    faults.set(n % 3 ? 'diaryPieceDao.saveDiary' : 'media.saveToLocal', [fail, fail])
  },
  /** Simulates that the core ends during a save. The page can't know whether the save was executed. */
  coreEnds: ({ faults }, _, n) =>
    faults.set('diaryPieceDao.saveDiary', [
      async (answer) => {
        if (n % 2) await answer()
        throw new ConnectionLost()
      },
    ]),
  /** Simulates a sync that merges what another device has written in the same entry. The page notices it with its next save. */
  sync(writer, _, n) {
    writeElsewhere(writer, `elsewhere${n}`)
    writer.info.changeMood(`mood ${++moods}`)
  },
  /** Simulates that the browser ends the page while the core is away. Another page starts later. */
  async pageEnds(writer, memory, n) {
    const { info, faults, shown, lines, write, reopen } = writer
    // An entry without text and photos isn't stored.
    const isSeen = ({ key, isInDiary }: Memory['photos'][number]) =>
      !isInDiary || lines().includes(group(key))
    const seen = memory.photos.filter(isSeen)
    if (lines().length + seen.length === 0) return
    const silence = () => new Promise(() => {})
    const calls = ['diaryPieceDao.saveDiary', 'diaryPieceDao.queryDiaryById', 'media.saveToLocal']
    for (const call of calls) faults.set(call, Array(99).fill(silence))
    // The core may still execute the last save, but the page never gets the answer.
    if (n % 2) faults.get('diaryPieceDao.saveDiary')?.unshift((answer) => answer().then(silence))
    await pause(40)
    info.autoSave()
    await pause(0)
    // These changes have to wait, because the previous save hasn't been answered yet.
    write([...lines(), words(`last${n}`)])
    memory.star = n % 6
    info.changeStar(memory.star)
    // Changes that don't have to wait are sent now. After this, the page sends nothing more.
    await pause(0)
    const left = { ...localStorage }
    const { id } = shown()
    faults.clear()
    info.end()
    Object.assign(localStorage, left)
    // The disk may be full when the next page starts, and have space again when the page after that starts.
    if (n % 3 === 0) faults.set('diaryPieceDao.saveDiary', [() => Promise.reject(new Error('ENOSPC'))])
    await recoverUnsavedEntries(info.onRecovered)
    faults.clear()
    await recoverUnsavedEntries(info.onRecovered)
    expect(Object.keys(localStorage)).toEqual([])
    const written = lines()
    await reopen(id)
    const isWritten = (line: string) => line !== words('')
    expect(lines()).toEqual(expect.arrayContaining(written.filter(isWritten)))
    // A recovery never deletes photos, so removed ones may be below the text again.
    const keys = shown().medias.map(mediaKeyOf)
    expect(keys).toEqual(expect.arrayContaining(seen.map(({ key }) => key)))
    // If a recovery brings a photo back whose place in the text was deleted, it may have its name from before the last save.
    const others = [...memory.photos, ...memory.removedPhotos].map(({ name: _, ...photo }) => photo)
    const known = [...seen, ...others]
    memory.photos = keys.flatMap((key) => known.find((photo) => photo.key === key) ?? [])
    memory.photos = memory.photos.map((photo) => ({
      ...photo,
      isInDiary: lines().includes(group(photo.key)),
    }))
    // A new page has no undo history, so undo can't go back further than the current text.
    memory.before = lines()
  },
  /** Tries to leave the entry, which takes long or fails. The page stays open meanwhile, and the user continues to write. */
  async stay({ info }, _, n) {
    const leaving = info.leave().catch(() => {})
    if (n % 2) await leaving
  },
  async comeBack(writer, memory) {
    await leaveAndCheck(writer, memory)
    const { id } = writer.shown()
    if (await core.diaryPieceDao.queryDiaryById(id)) await writer.reopen(id)
    memory.before = writer.lines()
  },
}

/**
 * Leaves the entry and compares the stored version with what the user has done. If a save fails, the entry stays open with all
 * its content, and the next save succeeds.
 */
async function leaveAndCheck(writer: Writer, memory: Memory): Promise<void> {
  await writer.info.leave().catch(async () => {
    writer.faults.clear()
    await writer.info.leave()
  })
  const isSeen = ({ key, isInDiary }: Memory['photos'][number]) =>
    !isInDiary || writer.lines().includes(group(key))
  memory.photos = memory.photos.filter(isSeen)
  // Photos that were cut from the text must still exist, because they can be pasted into another entry.
  const found = await core.diaryMediaDao.getMediasByKeys(memory.wereInText)
  expect(found.map(mediaKeyOf)).toEqual(memory.wereInText)
  const { id } = writer.shown()
  const stored = await core.diaryPieceDao.queryDiaryById(id)
  if (!stored) {
    expect([writer.lines(), memory.photos]).toEqual([[], []])
    // Stars and tags alone don't create an entry, but an existing entry with them isn't deleted.
    const wasThere = writer.locator.get(AppDb).get('SELECT 1 FROM vomo_diary_piece WHERE id = ?', id)
    if (wasThere) expect(memory).toMatchObject({ star: 0, tags: [] })
    return
  }
  expect(stored).toMatchObject({ star: memory.star, imageCount: memory.photos.length })
  expect(linesOf(stored.event)).toEqual(linesOf(writer.body()))
  expect(stored.rels.map(({ tagId }) => tagId)).toEqual(memory.tags)
  const photos = stored.medias.map(async (media) => {
    return { ...media, key: mediaKeyOf(media), content: await writer.contentOf(media) }
  })
  expect(await Promise.all(photos)).toMatchObject(memory.photos.map(({ isInDiary: _, ...seen }) => seen))
  // Other app versions sort an entry's photos by `createTime`, so these times must differ.
  const times = stored.medias.map(({ createTime }) => createTime)
  expect(times).toEqual([...new Set(times)].filter(Boolean).toSorted((a, b) => a - b))
}

type Steps = [string, number][]

const pastFailures: Steps[] = [
  [
    ['type', 0],
    ['tags', 0],
    ['sync', 0],
    ['pageEnds', 0],
  ],
  [
    ['photo', 15],
    ['pageEnds', 0],
    ['star', 0],
    ['removePhoto', 0],
    ['pageEnds', 0],
  ],
  [
    ['photo', 0],
    ['pageEnds', 0],
    ['deleteLine', 0],
    ['pageEnds', 0],
  ],
  [
    ['tags', 0],
    ['coreEnds', 51],
    ['photo', 0],
    ['fullDisk', 1],
  ],
  [
    ['coreEnds', 21],
    ['photo', 0],
    ['fullDisk', 1],
    ['deleteLine', 0],
  ],
  [
    ['photo', 1],
    ['rename', 39],
  ],
  [
    ['type', 0],
    ['pageEnds', 0],
    ['sync', 0],
    ['tags', 0],
    ['pageEnds', 0],
  ],
  [
    ['type', 0],
    ['pageEnds', 1],
  ],
  [
    ['photo', 9],
    ['pageEnds', 0],
    ['deleteLine', 0],
    ['pageEnds', 3],
  ],
  [
    ['type', 93],
    ['photo', 0],
    ['deleteLine', 0],
    ['sync', 0],
    ['pageEnds', 93],
  ],
  [
    ['type', 0],
    ['comeBack', 0],
    ['coreEnds', 21],
    ['tags', 0],
    ['tags', 2],
  ],
  [
    ['type', 0],
    ['pageEnds', 0],
    ['photo', 3],
    ['sync', 0],
    ['undo', 0],
    ['pageEnds', 3],
  ],
  [
    ['type', 0],
    ['pageEnds', 1],
    ['deleteLine', 3],
    ['pageEnds', 1],
  ],
  // The removed photo is still being copied while the next entry is written.
  [
    ['slowCopy', 29],
    ['photo', 1],
    ['removePhoto', 0],
  ],
  [
    ['type', 0],
    ['wait', 11],
    ['wait', 11],
    ['wait', 11],
    ['wait', 11],
  ],
  [
    ['photo', 0],
    ['deleteLine', 0],
    ['stay', 1],
    ['undo', 0],
  ],
  [
    ['slowSave', 14],
    ['type', 0],
    ['autoSave', 0],
    ['photo', 0],
    ['deleteLine', 1],
    ['pageEnds', 0],
  ],
  // The core never answered the save that contains the star. The star is removed after lines of another device have come into
  // the text.
  [
    ['type', 0],
    ['pageEnds', 1],
    ['sync', 0],
    ['star', 0],
    ['sync', 0],
    ['pageEnds', 1],
  ],
  // The page ends before the removal of the second and third photo is saved, so the next page restores these photos.
  [
    ['photo', 1],
    ['photo', 1],
    ['photo', 1],
    ['photo', 1],
    ['comeBack', 0],
    ['removePhoto', 0],
    ['removePhoto', 0],
    ['removePhoto', 0],
    ['pageEnds', 0],
  ],
]

test('stores exactly what the user saw, after random actions and failures', async () => {
  const writer = await openWriter()
  const step = fc.tuple(fc.constantFrom(...Object.keys(actions)), fc.nat(99))
  await fc.assert(
    fc.asyncProperty(fc.array(step, { maxLength: 30, size: 'max' }), async (steps) => {
      const memory: Memory = { star: 0, tags: [], photos: [], removedPhotos: [], wereInText: [], before: [] }
      const { diaryCount: known } = await core.diaryPieceDao.queryStatisticalBasic()
      writer.begin()
      for (const [name, n] of steps) {
        await actions[name]?.(writer, memory, n)
        expect(writer.shown().star).toBe(memory.star)
      }
      await leaveAndCheck(writer, memory)
      writer.info.end()
      writer.faults.clear()
      const { diaryCount } = await core.diaryPieceDao.queryStatisticalBasic()
      expect(diaryCount - known).toBeLessThanOrEqual(1)
    }),
    { numRuns: 60, examples: pastFailures.map((steps) => [steps]) },
  )
})

test('saves automatically once a full disk has space again', async () => {
  const { begin, write, info, faults, shown } = await openWriter()
  const full = vi.fn(() => Promise.reject(new Error('ENOSPC')))
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  faults.set('diaryPieceDao.saveDiary', Array(6).fill(full))
  begin()
  for (let second = 1; second <= 5; second++) {
    write([words(`word ${second}`)])
    info.autoSave()
    await vi.advanceTimersByTimeAsync(1000)
  }
  await vi.advanceTimersByTimeAsync(10_000)
  // There is only one retry for all five failed saves.
  expect(full).toHaveBeenCalledTimes(6)
  for (let tries = 0; tries < 2; tries++) await vi.advanceTimersByTimeAsync(10_000)
  expect(await core.diaryPieceDao.queryDiaryById(shown().id)).not.toBeNull()
})

test('keeps both the changes of a sync and those in the editor', async () => {
  const writer = await openWriter()
  const { begin, write, info, shown, lines } = writer
  begin()
  write([words('one')])
  await info.leave()
  const { id: diaryId, createTime } = shown()
  const rels = [DiaryTagRel.of({ id: 'a', diaryId, tagId: 'lake', createTime })]
  const medias = [DiaryMedia.of({ name: 'lake', path: 'lake.jpg', mediaType: 'image' })]
  writeElsewhere(writer, 'elsewhere', { mood: 'happy', rels, medias })
  write([words('here'), words('one')])
  info.changeStar(3)
  await info.leave()
  expect(lines()).toEqual(['here', 'one', 'elsewhere'].map(words))
  const brought = { star: 3, mood: 'happy', rels: [{ tagId: 'lake' }], medias: [{ path: 'lake.jpg' }] }
  expect(shown()).toMatchObject(brought)
  const stored = await core.diaryPieceDao.queryDiaryById(shown().id)
  expect(stored).toMatchObject({ ...brought, event: shown().event })
})

test.each<[string, (writer: Writer) => unknown, isLeft?: boolean]>([
  ['nothing', () => {}, false],
  ['a place that was found automatically', ({ info }) => info.fillInPlace(lake), false],
  ['text of another device', (writer) => writeElsewhere(writer, 'Heron')],
  ['a mood', ({ info }) => info.changeMood('happy')],
  ['a tag that the user has added', ({ info }) => info.chooseTags(['begun from', 'a'])],
  ['a place that the user has entered', ({ info }) => info.changeLocation('Lake')],
  ['a photo', async ({ medias, photo }) => medias.addMedias([await photo(false)])],
])('deletes an emptied entry only if nothing else was added: %s', async (_, act, isLeft = true) => {
  for (const ends of [({ info }: Writer) => info.leave(), endPage]) {
    const writer = await openWriter()
    const { info, begin, write, shown } = writer
    const stored = () => core.diaryPieceDao.queryDiaryById(shown().id)
    begin({ tagId: 'begun from' })
    const { id } = shown()
    for (const lines of [[words('Lake')], []]) {
      write(lines)
      info.autoSave()
      await vi.waitFor(async () => expect((await stored())?.event).toBe(writer.body()))
    }
    await act(writer)
    await ends(writer)
    expect((await core.diaryPieceDao.queryDiaryById(id)) !== null).toBe(isLeft)
  }
})

test.each<[string, (writer: Writer, remove: () => Promise<unknown>) => Promise<unknown>]>([
  [
    'text of another device',
    (writer, remove) => {
      writeElsewhere(writer, 'Heron')
      return remove()
    },
  ],
  [
    'a star',
    async ({ info, shown }, remove) => {
      info.changeStar(3)
      await vi.waitFor(async () => {
        expect(await core.diaryPieceDao.queryDiaryById(shown().id)).toMatchObject({ star: 3 })
      })
      return remove()
    },
  ],
  [
    'another word',
    async ({ write }, remove) => {
      await remove()
      write([words('Heron')])
    },
  ],
])('keeps an emptied entry if this is added while it is being deleted: %s', async (_, act) => {
  const writer = await openWriter()
  const { info, begin, write, shown, faults } = writer
  begin()
  write([words('Lake')])
  await info.leave()
  write([])
  faults.set('diaryPieceDao.removeEmptied', [(remove) => act(writer, remove)])
  await info.leave()
  expect(await core.diaryPieceDao.queryDiaryById(shown().id)).not.toBeNull()
})

test('keeps text that is written in an emptied entry while the next page deletes it', async () => {
  for (const ends of [({ info }: Writer) => info.leave(), endPage]) {
    const writer = await openWriter()
    const { info, begin, write, shown, reopen } = writer
    begin()
    write([words('Lake')])
    await info.leave()
    const { id } = shown()
    write([])
    info.autoSave()
    await vi.waitFor(async () =>
      expect(await core.diaryPieceDao.queryDiaryById(id)).toMatchObject({ event: '' }),
    )
    const left = { ...localStorage }
    info.end()
    Object.assign(localStorage, left)
    await reopen(id)
    await recoverUnsavedEntries(info.onRecovered)
    expect(await core.diaryPieceDao.queryDiaryById(id)).toBeNull()
    write([words('Heron')])
    info.storeUnsavedText()
    await ends(writer)
    expect(linesOf((await core.diaryPieceDao.queryDiaryById(id))?.event ?? '')).toEqual([words('Heron')])
  }
})

test.each([true, false])(
  'deletes nothing if the stored state is from a moment in which everything was cut out (saved: %s)',
  async (isSaved) => {
    const { info, begin, write, medias, photo, shown } = await openWriter()
    const lines = [words('A long day at the lake, with a heron and some rain'), words('Pier')]
    begin()
    write(lines)
    medias.addMedias([await photo(false)])
    await info.leave()
    const { id, medias: photos } = shown()
    write([])
    for (const media of photos) medias.removeImage(media)
    info.storeUnsavedText()
    const left = { ...localStorage }
    if (isSaved) {
      info.autoSave()
      await vi.waitFor(async () =>
        expect(await core.diaryPieceDao.queryDiaryById(id)).toMatchObject({ event: '', medias: [] }),
      )
    }
    write(lines)
    medias.addMedias(photos)
    await info.leave()
    info.end()
    Object.assign(localStorage, left)
    await recoverUnsavedEntries(info.onRecovered)
    const found = await core.diaryPieceDao.queryDiaryById(id)
    expect(linesOf(found?.event ?? '')).toEqual(lines)
    expect(found?.medias).toHaveLength(1)
  },
)

test('keeps a long deletion that was made while the core was off, if the page was closed normally', async () => {
  const { info, begin, write, shown } = await openWriter()
  begin()
  write([words('A long day at the lake, with a heron, some rain and two boats')])
  await info.leave()
  const { id } = shown()
  write([words('Home')])
  info.storeFinalState()
  const left = { ...localStorage }
  info.end()
  Object.assign(localStorage, left)
  await recoverUnsavedEntries(info.onRecovered)
  const found = await core.diaryPieceDao.queryDiaryById(id)
  expect(linesOf(found?.event ?? '')).toEqual([words('Home')])
})

test('duplicates no text if the stored state is older than the entry', async () => {
  const { info, begin, write, shown } = await openWriter()
  begin()
  write([words('Lake')])
  await info.leave()
  const { id } = shown()
  const event = async () => (await core.diaryPieceDao.queryDiaryById(id))?.event ?? ''
  write(['Lake', 'A long day with a grey heron'].map(words))
  info.storeUnsavedText()
  const left = { ...localStorage }
  info.autoSave()
  await vi.waitFor(async () => expect(await event()).toContain('grey'))
  write(['Lake', 'A long day with a heron, and rain'].map(words))
  await info.leave()
  info.end()
  Object.assign(localStorage, left)
  await recoverUnsavedEntries(info.onRecovered)
  const found = await event()
  for (const word of ['Lake', 'long', 'heron', 'rain']) expect(found.split(word)).toHaveLength(2)
})

test('keeps the changes of a sync if the page ends before the editor has merged them', async () => {
  const writer = await openWriter()
  const { begin, write, body, info } = writer
  begin()
  write([words('one')])
  await info.leave()
  writeElsewhere(writer, 'elsewhere')
  const isTakenIn = new Promise<void>((called) => {
    // `mergeText` never resolves, because the user is composing a word with an input method and doesn't finish it.
    info.attachEditor({ takeChanges: body, mergeText: () => new Promise(() => called()) })
  })
  write([words('here'), words('one')])
  info.autoSave()
  await isTakenIn
  info.changeStar(3)
  const stored = await endPage(writer)
  expect(linesOf(stored?.event ?? '')).toEqual(['here', 'one', 'elsewhere'].map(words))
})

test('saves the text even if the file of a picked photo is gone', async () => {
  const writer = await openWriter()
  const { begin, write, medias, faults, photo } = writer
  begin()
  write([words('one')])
  faults.set('media.saveToLocal', [() => new Promise(() => {})])
  const picked = await photo(false)
  medias.addMedias([picked])
  await rm(picked.path)
  const stored = await endPage(writer)
  expect(stored).toMatchObject({ medias: [], imageCount: 0 })
  expect(linesOf(stored?.event ?? '')).toEqual([words('one')])
})

test('shows a photo below the text if the page ended before it was inserted', async () => {
  const writer = await openWriter()
  const { begin, write, medias, photo, reopen, shown, info } = writer
  begin()
  write([words('one')])
  medias.addInText([await photo(false)])
  const { id } = (await endPage(writer)) as Diary
  await reopen(id)
  expect(shown().medias).toMatchObject([{ extraInfo: { isInDiary: false } }])
  await info.leave()
  expect((await core.diaryPieceDao.queryDiaryById(id))?.medias).toMatchObject([
    { extraInfo: { isInDiary: false } },
  ])
})

test('shows photos of the previous page that are saved while the entry is open', async () => {
  const writer = await openWriter()
  const { begin, write, medias, faults, photo, reopen, shown, info } = writer
  begin()
  write([words('one')])
  await info.leave()
  faults.set('media.saveToLocal', [() => new Promise(() => {})])
  medias.addMedias([await photo(false)])
  const left = { ...localStorage }
  const { id } = shown()
  info.end()
  Object.assign(localStorage, left)
  await reopen(id)
  write([words('one'), words('two')])
  expect(shown().medias).toEqual([])
  await recoverUnsavedEntries(info.onRecovered)
  await vi.waitFor(() => expect(shown().medias).toHaveLength(1))
  await info.leave()
  const stored = await core.diaryPieceDao.queryDiaryById(id)
  expect(stored?.medias).toHaveLength(1)
  expect(linesOf(stored?.event ?? '')).toEqual(['one', 'two'].map(words))
})

test('changes nothing in an entry that is only opened', async () => {
  const writer = await openWriter()
  const { begin, write, info, shown, locator, reopen } = writer
  begin()
  write([words('one')])
  await info.leave()
  const { id } = shown()
  // Other app versions count words differently. Opening the entry must not change their number.
  locator.get(AppDb).run('UPDATE vomo_diary_piece SET word_count = 99 WHERE id = ?', id)
  const before = await core.diaryPieceDao.queryDiaryById(id)
  await reopen(id)
  await info.leave()
  expect(await core.diaryPieceDao.queryDiaryById(id)).toEqual(before)
})

test('gives entries different ids even if two devices create them in the same millisecond', async () => {
  const { begin, shown } = await openWriter()
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const [first, second] = [1, 2].map(() => {
    begin()
    return shown()
  })
  expect(first?.createTime).toBe(second?.createTime)
  expect(first?.id).not.toBe(second?.id)
})

test('stores the day and the time that the user has chosen', async () => {
  const { info, shown } = await openWriter()
  const stands = async (local: string) => {
    await info.leave()
    const stored = await core.diaryPieceDao.queryDiaryById(shown().id)
    // Lists sort the entries of a day by `time` alone, so its day and time must both be right.
    const moments = stored && [DiaryMapper.datetime(stored), stored.time]
    expect(moments?.map((moment) => formatLocalTimestamp(moment).slice(0, 16))).toEqual([local, local])
  }
  info.create({ date: CalendarDay.of(2024, 2, 29) })
  info.attachEditor({ takeChanges: () => JSON.stringify([{ insert: 'leap\n' }]), mergeText: async () => {} })
  info.changeTime({ hour: 0, minute: 5 })
  await stands('2024-02-29 00:05')
  info.changeDate(CalendarDay.of(2023, 12, 31))
  await stands('2023-12-31 00:05')
  info.changeDateTime(new Date('2020-05-01T23:50').getTime() as Instant)
  await stands('2020-05-01 23:50')
})

test("doesn't restore a tag that was removed elsewhere while the entry was open", async () => {
  const { begin, write, info, shown } = await openWriter()
  begin()
  write([words('one')])
  info.chooseTags(['kept', 'taken off'])
  await vi.waitFor(async () => expect(await core.diaryPieceDao.queryDiaryById(shown().id)).not.toBeNull())
  await core.diaryTagRelDao.removeDiaryFromTag([shown().id], 'taken off')
  for (const star of [1, 2]) {
    info.changeStar(star)
    await vi.waitFor(async () => {
      const stored = await core.diaryPieceDao.queryDiaryById(shown().id)
      expect(stored).toMatchObject({ star, rels: [{ tagId: 'kept' }] })
    })
    expect(shown().rels).toMatchObject([{ tagId: 'kept' }])
  }
})

test("doesn't notify listeners of the tags while the user is typing", async () => {
  const { begin, write, info, container } = await openWriter()
  const tags = container.notifier(tagListProvider)
  begin()
  const shown: string[] = []
  const hear = (chosen: readonly Tag[]) => shown.push(chosen.map(({ tag }) => tag).join(' '))
  onTestFinished(container.listen(editTagsProvider, hear))
  info.chooseTags(['garden', 'lake'].flatMap((name) => tags.addTag(name)?.id ?? []))
  for (const text of ['one', 'one two', 'one two three']) {
    write([words(text)])
    info.storeUnsavedText()
    await info.leave()
  }
  expect(shown).toEqual(['garden lake'])
})

test.each<[string, (lines: readonly string[]) => readonly string[], count: number]>([
  ['still has it', (lines) => lines, 1],
  ['lost it before its file was copied', () => [words('one')], 0],
  ['had nothing else, and lost it before its file was copied', () => [], 0],
])('copies a pasted photo from another entry that %s', async (_, change, count) => {
  const { begin, write, info, medias, photo, shown, contentOf, faults } = await openWriter()
  const stored = () => core.diaryPieceDao.queryDiaryById(shown().id)
  const picked = await photo(true)
  const lines = [group(mediaKeyOf(picked))]
  faults.set('media.saveToLocal', [(answer) => pause(50).then(answer)])
  begin()
  medias.addMedias([picked])
  write(lines)
  info.storeUnsavedText()
  write(change(lines))
  await info.leave()
  expect((await stored())?.imageCount ?? 0).toBe(count)
  expect(await core.diaryMediaDao.getAllExistMedias()).toHaveLength(count)
  begin()
  write(lines)
  faults.set('diaryMediaDao.getMediasByKeys', [(answer) => pause(50).then(answer)])
  await info.leave()
  expect(await Promise.all(((await stored())?.medias ?? []).map(contentOf))).toEqual(['photo 1'])
})

test('removes a photo that was deleted from the text before the text was read', async () => {
  const { begin, write, info, medias, photo, shown } = await openWriter()
  begin()
  write([words('one')])
  medias.addMedias([await photo(true), await photo(false)])
  await info.leave()
  expect(await core.diaryPieceDao.queryDiaryById(shown().id)).toMatchObject({ imageCount: 1 })
})

test('offers the time of a new photo only while the photo is in the entry', async () => {
  const { begin, write, info, medias, photo, container } = await openWriter()
  begin()
  onTestFinished(container.listen(editPhotoMetadataProvider, () => {}))
  const taken = 5 as Instant
  const keys = medias.addInText([{ ...(await photo(true)), fileCreateTime: taken }]).map(mediaKeyOf)
  const shown = [words('one'), ...keys.map(group)]
  const offered: unknown[] = []
  for (const lines of [shown, [words('one')], shown]) {
    write(lines)
    await info.leave()
    offered.push(container.read(editPhotoMetadataProvider).map(({ time }) => time))
  }
  expect(offered).toEqual([[taken], [], [taken]])
})

test('says when a new time capsule opens', async () => {
  const { info } = await openWriter()
  info.create({ isCapsule: true })
  const text = new Text([])
  info.attachEditor(text)
  text.write([words('Dear me')])
  await info.leave()
  info.end()
  expect(toast.value.text).toMatch(/Opens on/)
})

test('keeps the draft of an earlier app version until a new entry with it is saved', async () => {
  const { info, shown, settings } = await openWriter()
  info.create({})
  const event = JSON.stringify([{ insert: 'from before\n' }])
  const { createTime, updateTime } = shown()
  const places = { level: 1, position: 1, archived: false, deleted: false }
  const tag = Tag.of({ id: 'a', tag: 'a', ...places, createTime, updateTime })
  const begun = { ...shown(), event, star: 4, createTime: (createTime - 5000) as Instant }
  const draft = { diary: begun, tags: [tag], medias: [] }
  await KVHelper.put('diary_draft', DiaryDraft.toJsonText(draft))

  info.create({ isCapsule: true })
  info.changeStar(1)
  info.attachEditor({ takeChanges: () => event, mergeText: async () => {} })
  await info.leave()
  expect(settings.get('diary_draft')).not.toBe('')

  info.create({})
  expect(shown()).toMatchObject({ event, star: 4, rels: [{ tagId: 'a' }], isCapsule: false })
  await info.leave()
  expect(await core.diaryPieceDao.queryDiaryById(shown().id)).toMatchObject({ event, star: 4 })
  await vi.waitFor(() => expect(settings.get('diary_draft')).toBe(''))

  // The page ends before the new entry with the draft's content is saved.
  await KVHelper.put('diary_draft', DiaryDraft.toJsonText(draft))
  info.create({})
  info.attachEditor({ takeChanges: () => undefined, mergeText: async () => {} })
  const left = { ...localStorage }
  info.end()
  Object.assign(localStorage, left)
  await recoverUnsavedEntries(info.onRecovered)
  await vi.waitFor(() => expect(settings.get('diary_draft')).toBe(''))
})

test.each([
  { event: 'is new', before: [] },
  { event: 'was there before', before: [words('old')] },
])('keeps changes of another window after a lost answer, in an entry that $event', async ({ before }) => {
  const writer = await openWriter()
  const { begin, write, info, faults, shown, lines } = writer
  begin()
  write(before)
  await info.leave()
  const save = async (answer: () => Promise<unknown>) => {
    await answer()
    writeElsewhere(writer, 'elsewhere', { mood: 'happy' })
    throw new ConnectionLost()
  }
  faults.set('diaryPieceDao.saveDiary', [save])
  write([...before, words('here')])
  await info.leave()
  const all = [...before, words('here'), words('elsewhere')]
  expect(lines()).toEqual(all)
  const stored = await core.diaryPieceDao.queryDiaryById(shown().id)
  expect(stored).toMatchObject({ mood: 'happy' })
  expect(linesOf(stored?.event ?? '')).toEqual(all)
})
