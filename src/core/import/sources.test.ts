/*
 * Runs whole imports on a test device and compares the message and the diary with what each case
 * expects. One table of cases feeds two tests: the first imports each file twice and checks that
 * the second run changes nothing, the second overwrites or cuts bytes and only rules out the
 * unexpected error. A separate test sets the clock, because it depends on the day of the import.
 * Expected times are in UTC+8, so an input that ends in Z appears eight hours later, while one
 * without a zone keeps its time of day.
 */
import fc from 'fast-check'
import { expect, onTestFinished, test } from 'vitest'
import type { ImportSource } from '#common/jobs/import_job.ts'
import { startClockAt } from '#common/time/clock.ts'
import { type Files, openImportDevice, zipOf } from './test_import.ts'

const json = JSON.stringify

interface Case {
  readonly source: ImportSource
  /**
   * Name under which the content is imported. It can be data as well: the markdownFile case has no
   * date in its text, so 2024-03-15T20:00:00Z in the name becomes 3/16/2024 04:00.
   */
  readonly file: string
  /**
   * An object maps paths to contents and is packed into an archive, a string is the content of the
   * file itself.
   */
  readonly content: Files | string
  readonly says: string
  /**
   * One line for each entry, with parts separated by vertical bars, empty parts left out and line
   * breaks shown as slashes. The last number is the word count, which counts characters and
   * depends on the source: "Trip/Day one" gives 4 + 1 + 7 = 12 for cardDiary, but 7 for oneDiary,
   * the length of its second line alone.
   */
  readonly entries: readonly string[]
}

/**
 * Two of the four entries arrive: A1, and the one that has neither id nor text. The 4 missing ones
 * are A3 with its unreadable date, A4 whose text is a number, the listed photo P2 without a file,
 * and the picture GONE that the entry doesn't list. The two spellings of the tag "sea" must end up
 * as one tag, and the shadow file under __MACOSX must not be taken for a photo.
 */
const dayOne = {
  'Journal.json': `\ufeff${json({
    metadata: { version: '1.0' },
    entries: [
      {
        uuid: 'A1',
        creationDate: '2020-05-04T23:30:00Z',
        modifiedDate: '2020-05-05T00:00:00Z',
        richText: '{}',
        text: '# Sea\\.\n\n![](dayone-moment://P1)\n\nWind 😀\n\n![](dayone-moment://GONE)',
        tags: [' sea', 'sea', ''],
        photos: [
          { identifier: 'P1', md5: 'aa', type: 'jpeg' },
          { identifier: 'P2', md5: 'bb', type: 'jpeg' },
        ],
        location: { placeName: 'Pier' },
      },
      { creationDate: '2020-06-01T00:00:00Z', modifiedDate: '2020-06-01T00:00:00Z' },
      { uuid: 'A3', creationDate: 'soon', text: 'lost' },
      { uuid: 'A4', creationDate: '2020-06-02T00:00:00Z', text: 5 },
    ],
  })}`,
  'photos/aa.jpeg': 'aa',
  '__MACOSX/photos/._aa.jpeg': 'shadow',
  'notes.txt': 'x',
}

/**
 * One case for each import source. Entries without content are dropped without counting as
 * missing: of the five cards of cardDiary, the one with an empty content and the one that is a
 * mere string don't count, so the 2 stands for the photo gone.jpg and the card without an id. The
 * same case asks for a.heic and gets a.jpg, because photos are also found under another extension.
 */
const cases: readonly Case[] = [
  {
    source: 'dayOne',
    file: 'day one.zip',
    content: dayOne,
    says: 'Import completed: 2 diaries. 4 entries or files are missing, the log says why',
    entries: ['5/5/2020 07:30 | Sea.//[Image]/Wind 😀 | #sea | aa.jpeg bb.jpeg | 14', '6/1/2020 08:00 | 0'],
  },
  {
    source: 'xinGuang',
    file: 'a.csv',
    content: [
      '\ufeffrecord_date;date ; content;bullet_id;more',
      '2024-03-05 09:07:03;x;"two\r\nlines; ""quoted""";b1',
      '2024/03/05;x;lost;b2',
      ';;;',
      '2024-03-06;x;;b3',
      '2024-03-07T20:00:00Z;x;hello;',
      '2024-03-09;x;one',
      'line without quotation marks',
    ].join('\r\n'),
    says: 'Import completed: 3 diaries. 2 entries or files are missing, the log says why',
    entries: [
      '3/5/2024 09:07 | two/lines; "quoted" | 19',
      '3/8/2024 04:00 | hello | 5',
      '3/9/2024 00:00 | one | 3',
    ],
  },
  {
    source: 'lvrenDiary',
    file: 'a.json',
    content: json([
      { note: json([{ insert: 'hello\n' }]), created_at: '2021-03-04 05:06:07', updated_at: '', id: 1 },
      {
        note: json([{ insert: { image: '/data/user/0/x.jpg' } }, { insert: 'a\n' }]),
        created_at: '2021-03-04T23:30:00Z',
      },
      { note: '', created_at: '2021-03-04' },
      { note: 'plain', created_at: '2021-03-06' },
      7,
    ]),
    says: 'Import completed: 3 diaries. 2 entries or files are missing, the log says why',
    entries: ['3/4/2021 05:06 | hello | 6', '3/5/2021 07:30 | a | 2', '3/6/2021 00:00 | plain | 0'],
  },
  {
    source: 'cardDiary',
    file: 'Backup.zip',
    content: {
      'x/CardDiary-JSON.json': json({
        diaryExports: [
          {
            id: 7,
            createDate: '2022-01-02T03:04:05',
            modifyDate: '2022-01-03',
            emoji: '😀',
            tags: 'a，b;c',
            content: { title: ' Trip ', content: 'Day one \n\n' },
            weather: json({ desc: 'Light Rain', code: '32' }),
            location: { nickName: 'Old  harbour', latitude: '1.5' },
            photos: ['photos/a.heic', 'gone.jpg'],
          },
          {
            id: 8,
            createDate: '2022-01-04',
            content: '{"content":"x"}',
            emoji: 'emoji_none',
            weather: { code: 26 },
          },
          { id: '', createDate: '2022-01-05', content: { title: 'no id' } },
          { id: 9, content: {} },
          'nonsense',
        ],
      }),
      'x/photos/a.jpg': 'a',
    },
    says: 'Import completed: 2 diaries. 2 entries or files are missing, the log says why',
    entries: [
      '1/2/2022 03:04 | Trip/Day one | 😀 rain Old harbour | #a #b #c | a.jpg | 12',
      '1/4/2022 00:00 | x | cloud | 1',
    ],
  },
  {
    source: 'kehua',
    file: 'kehua.zip',
    content: {
      '导出/我的动态/2023年/2023年-动态内容.txt': [
        'preamble',
        '2023年05月01日 08:30:00',
        '',
        'one',
        '[图片：a b.jpg]',
        '[视频：b.mp4]',
        '[图片：../../db.sqlite]',
        '  two',
        '',
        '2023年05月02日 08:30:00',
        '2023年13月02日 08:30:00',
        'lost',
      ].join('\r\n'),
      '导出/我的动态/2023年/图片&视频/5月/a b.jpg': 'a',
      '导出/我的动态/2023年/图片&视频/5月/b.mp4': 'b',
      '导出/我的动态/2022/x.txt': '',
    },
    says: 'Import completed: 1 diary. 2 entries or files are missing, the log says why',
    entries: ['5/1/2023 08:30 | one/  two | a b.jpg b.mp4 | 9'],
  },
  {
    source: 'nian',
    file: 'nian.zip',
    content: {
      'my/export_1.md': [
        '# nian',
        '***',
        '>2019.05.20 12:34:56',
        'ab',
        '> cd',
        '![](./step_é.jpg)',
        '标签:[sea, ,wind]',
        '回应于:2019.05.21 10:00:00 me',
        'yes',
        '回应于:2019-05-22 10:00:00 you',
        'no',
        '回应于:yesterday you',
        'perhaps',
        '***',
        '>soon',
        'lost',
        '***',
        'no date',
        '***',
        'after the end',
      ].join('\n'),
      'my/step_e\u0301.jpg': '1',
    },
    says: 'Import completed: 2 diaries. 1 entry or file is missing, the log says why',
    entries: [
      '1/1/1970 08:00 | no date | 7',
      '5/20/2019 12:34 | ab/> cd | #sea #wind | step_é.jpg | 5/20/2019 12:34 perhaps 5/21/2019 10:00 yes 5/22/2019 10:00 no | 7',
    ],
  },
  {
    source: 'oneDiary',
    file: 'one.zip',
    content: {
      'a/data.json': json({
        catagory: json([
          { uuid: 'c1', name: 'Life', createTime: 1 },
          { uuid: 'c2', name: 'old', deleted: true },
          { uuid: 'c3', name: 5 },
        ]),
        tag: json([{ uuid: 't1', name: ' sea', updateTime: 2 }]),
        json: json([
          {
            uuid: 'e1',
            title: ' Trip ',
            content: 'Day one',
            type: 'Life',
            tag: 'sea|old|',
            images: '/phone/p/1.jpg|/phone/q/1.jpg',
            createTime: 1.6e12,
          },
          { uuid: 'e2', content: 'x', createTime: 'soon' },
        ]),
      }),
      'empty.json': '',
      'broken.json': '{',
      'half.json': json({ catagory: '{}', json: json([{ uuid: 'e3', content: 'y', createTime: 1.7e12 }]) }),
      'p/1.jpg': 'p',
      'q/1.jpg': 'q',
    },
    says: 'Import completed: 2 diaries. 4 entries or files are missing, the log says why',
    entries: [
      '9/13/2020 20:26 | Trip/Day one | #sea #Life | 1.jpg 1_8e35c2cd.jpg | 7',
      '11/15/2023 06:13 | y | 1',
    ],
  },
  {
    source: 'markdownArchive',
    file: 'notes.zip',
    content: {
      '2024-03-15.md': '# Hi\r\n\r\nthere ![](https://a.example/1.jpg) ![](2.jpg)',
      'b/2024-03-15.txt': 'same name',
      '2024-03-18.md': '---\ntags: [sea]\n---\nwind',
      'b/20240316 0930.md': '',
      'b/x.MD': 'no',
      'b/2024-03-17.txt': new Uint8Array([0xc4, 0xe3]),
    },
    says: 'Import completed: 4 diaries. 2 entries or files are missing, the log says why',
    entries: [
      '3/15/2024 00:00 | Hi/there //[Image] | https://a.example/1.jpg | 11',
      '3/15/2024 00:00 | same name | 9',
      '3/16/2024 09:30 | 0',
      '3/18/2024 00:00 | ---/tags: [sea]//---/wind | 20',
    ],
  },
  {
    source: 'markdownFile',
    file: '2024-03-15T20:00:00Z.txt',
    content: 'late',
    says: 'Import completed: 1 diary',
    entries: ['3/16/2024 04:00 | late | 4'],
  },
]

test.each(cases)('imports $file from $source', async ({ source, file, content, says, entries }) => {
  const home = await openImportDevice()
  expect(await home.importFile(source, file, content)).toBe(says)
  expect(home.entries()).toEqual(entries)
  const images = await home.images()
  // Kept as raw rows, so that a tag that the second import links once more makes the comparison at
  // the end fail.
  const rows = home.db.all('SELECT * FROM vomo_diary_piece_tag_rel')

  // A second import adds no entries, and moods that were changed in the diary meanwhile stay.
  home.db.run("UPDATE vomo_diary_piece SET mood = '🌙'")
  // The same message is expected, so entries that are already in the diary still count as
  // imported.
  expect(await home.importFile(source, file, content)).toBe(says)
  // Only the number is compared, because the mood is part of these lines and has just been
  // changed.
  expect(home.entries()).toHaveLength(entries.length)
  expect(home.db.diaryPieceDao.getDiaries().every(({ mood }) => mood === '🌙')).toBe(true)
  // Names must be stable too. In the oneDiary case two different pictures are called 1.jpg, and
  // the second one gets a suffix, which a repeated import has to arrive at again.
  expect(await home.images()).toEqual(images)
  expect(home.db.all('SELECT * FROM vomo_diary_piece_tag_rel')).toEqual(rows)
})

test('dates comments without a year before the day of the import', async () => {
  const home = await openImportDevice()
  startClockAt('2026-01-02T12:00:00+08:00')
  // The clock is shared with the other tests of this file. The callback also runs if an
  // expectation fails, so the fixed time can't leak into them.
  onTestFinished(() => startClockAt(new Date().toISOString()))
  const lines = [
    '***',
    '>2025.12.24 10:00:00',
    'sea',
    '回应于:12.30 10:00:00 me',
    'yes',
    '回应于:01.02 13:00:00 me',
    'no',
    '***',
  ]
  await home.importFile('nian', 'nian.zip', { 'export_1.md': lines.join('\n') })
  // 12.30 would lie almost a year ahead in 2026, so it belongs to 2025. 01.02 13:00 is an hour
  // later than the clock, but on the day of the import, so it stays in 2026: the day decides, not
  // the time.
  expect(home.entries()).toEqual(['12/24/2025 10:00 | sea | 12/30/2025 10:00 yes 1/2/2026 13:00 no | 3'])
})

test('never fails with an unexpected error for a damaged file', async () => {
  // One device serves all runs, so a damaged file also meets the entries that earlier runs have
  // left in the diary.
  const home = await openImportDevice()
  // The position is a fraction of the length, so it fits a file of any size. The maximum keeps the
  // index inside the file: for 200 bytes, 0.999 gives 199.8 and thus the last index, 199.
  const damage = fc.record({ at: fc.double({ min: 0, max: 0.999, noNaN: true }), byte: fc.nat(255) })
  await fc.assert(
    fc.asyncProperty(
      fc.constantFrom(...cases),
      fc.array(damage, { minLength: 1, maxLength: 4 }),
      fc.boolean(),
      async ({ source, file, content }, damages, isCut) => {
        // An archive is damaged in its packed form, so the bytes hit can belong to its structure
        // as well as to a file in it.
        const whole = Buffer.from(typeof content === 'string' ? content : await zipOf(content))
        for (const { at, byte } of damages) whole[Math.floor(at * whole.length)] = byte
        // A cut file ends just before the first damaged position: 0.5 of 200 bytes keeps the first
        // 100, and 0 leaves an empty file.
        const end = isCut ? Math.floor((damages[0]?.at ?? 1) * whole.length) : whole.length
        // Any other message is fine, whether the import was refused, incomplete or successful. An
        // import that throws fails the test as well.
        expect(await home.importFile(source, file, whole.subarray(0, end))).not.toContain('errorUnexpected')
      },
    ),
    { numRuns: 150 },
  )
})
