/*
 * Holds the story of the sample diary as data, together with the tables its entries point into.
 * Photos, places and tags are named by keys, and the key types are derived from the tables, so a
 * field that names a missing one doesn't compile. Texts come in pairs, which lets one entry serve
 * both languages. The list is built once, when the module loads; one of its entries is assembled
 * then from `everydayTexts`. `sampleEntries` selects from the list or extends it, and
 * `sampleTagRows` turns the tag table into rows.
 */
import type { Weather } from '#common/records/entries/weather.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { everydayTexts } from './everyday_texts.ts'

/** The same text in English and in Chinese. */
export type BilingualText = readonly [en: string, zh: string]

/**
 * The union of the names in `samplePhotos`. It depends on `as const` there: without it the type
 * would be plain `string`, and a misspelt photo would compile. Names in a group inside a text,
 * such as `{stars fire lake}`, are part of a string and escape this check, so compare them with
 * the list by hand.
 */
export type SamplePhoto = (typeof samplePhotos)[number]
/**
 * A tag's key, such as `novel`, and not the name that is shown. `sampleTagId` builds the id of the
 * row from it, in this case from `tag_novel`. Changing the wording of a tag therefore keeps its
 * id, while renaming the key gives the row a new one.
 */
export type SampleTagName = keyof typeof sampleTagNames
/**
 * Entries store only this key. The two names of a place stand once, in `samplePlaces`, so
 * rewording a place there needs no change in the entries.
 */
type Place = keyof typeof samplePlaces

/**
 * An entry of the sample diary. Its times are written as if today were `lastSampleDay`; `fillDiary` moves them to the actual
 * date.
 */
export interface SampleEntry {
  /**
   * Year, month and day, then hour and minute after a single space. All parts are padded with
   * zeros, in `randomEntry` too, so comparing two of these strings as text also compares the
   * moments. No time zone is given. An entry dated one day before `lastSampleDay` is meant as
   * yesterday.
   */
  readonly at: string
  /**
   * Text of a sample entry, with one paragraph per line. `# ` begins a heading, `> ` a quotation, `- ` a list item, `[x] ` and
   * `[ ] ` a task. `**…**` is bold, and a line such as `{lake fire}` is a group of photos.
   */
  readonly text: BilingualText
  /** Mood of a sample entry: an emoji, or the name of one of the app's own pictures without folder and extension. */
  readonly mood?: string
  /**
   * Generated entries set this together with their text: one row of `weatherTexts` gives the
   * opening words in both languages and this value, so they belong together. In written entries
   * nothing ties the two to each other, so look at both when you edit one.
   */
  readonly weather?: Weather
  /**
   * Written entries have it where the place matters to the story. `randomEntry` gives a place to
   * about one generated entry in five, drawn evenly from all keys and without regard to the text
   * or the weather.
   */
  readonly place?: Place
  /**
   * Goes in steps of a half. Written entries use 2.5 to 5, generated ones 2 to 5, since `2 +
   * integerBelow(7) / 2` runs from 2 + 0 to 2 + 3. The type is plain `number`, so the compiler
   * wouldn't notice 4.3 or 50. An entry without stars leaves the field out instead of using 0.
   */
  readonly star?: number
  /**
   * Names the tag itself and not its parent: entries about bread list `bread` without `kitchen`,
   * because `sampleTagNames` already holds the parent. Written entries name a tag once. Generated
   * ones draw up to two tags independently, so the same key can occur twice, and code that reads
   * the list has to allow for it.
   */
  readonly tags?: readonly SampleTagName[]
  /** Photos that are shown below the text of a sample entry. */
  readonly photos?: readonly SamplePhoto[]
  /**
   * The type is `true` and not `boolean`, so the field is either present or absent, and there is
   * no second way to say no; the other flags of this interface work the same way. One written
   * entry sets it, the one that records the rain for Mum. `randomEntry` doesn't, so a larger diary
   * has no more of these.
   */
  readonly hasRainSound?: true
  /**
   * Set by a single written entry, whose whole text is “Rain”, and by no generated one. That entry
   * lists no photos. The film is separate from `samplePhotos`, although a photo named `rain`
   * exists as well.
   */
  readonly hasRainFilm?: true
  /**
   * Each comment carries its own time in the form of `at`, followed by its text in both languages.
   * In written entries the comments stand oldest first, and each is later than its entry,
   * sometimes by months. The types don't check this order, so keep it when you add one. Generated
   * entries have at most one comment, at 23:30 on their own day.
   */
  readonly comments?: readonly (readonly [at: string, ...text: BilingualText])[]
  /**
   * In the written list only the last entry has this, and it is also the only one dated after
   * `lastSampleDay`, by 69 days. Generated entries get it with a chance of 0.005, about 5 in 1000,
   * and are never dated after that day, because `randomEntry` only goes back from it.
   */
  readonly isCapsule?: true
  /**
   * Two written entries have this, both tagged `wen`; generated ones don't get it. The flag
   * changes nothing in the data: the text of such an entry stands here in full, like that of the
   * others.
   */
  readonly blur?: true
  /** Whether the entry is in the recycle bin. */
  readonly deleted?: true
  /**
   * Set by three written entries and by no generated one. `selectFromLife` chooses by position and
   * doesn't look at flags, so a small sample may contain none of them: a count of 1 yields just
   * the last entry of the list. `pinPosition` in the tag rows is separate and belongs to tags.
   */
  readonly pinned?: true
}

/** The date that stands for today in the sample entries. */
export const lastSampleDay = CalendarDay.of(2026, 10, 24)

/**
 * Each name stands for two files in the `photos` folder, since `SampleMedias.photo` makes
 * `cat-wide.webp` or `cat-tall.webp` out of `cat` by a random draw. A new name needs both, or
 * copying fails just for the seeds that pick the missing one. The position counts as well:
 * `randomEntry` picks by index, so adding or moving a name changes the photos of generated entries
 * for a given seed. A large diary may ask for 16 photos in one entry although there are 15 names,
 * so repeats are normal.
 */
export const samplePhotos = [
  'beans',
  'cat',
  'coffee',
  'fire',
  'lake',
  'maple',
  'path',
  'persimmon',
  'pier',
  'pines',
  'rain',
  'ridge',
  'snow',
  'stars',
  'wall',
] as const

/**
 * `as const` keeps the exact keys and words, and `satisfies` checks that each value is a pair
 * without widening the type. With an annotation as `Record<string, BilingualText>` instead, any
 * string would pass as a `Place`. `randomEntry` draws from `Object.keys`, which returns these keys
 * in the order written here, so a new or moved place changes which one a seed selects.
 */
export const samplePlaces = {
  pier: ['Aldersea Pier', '青石湾栈桥'],
  tarn: ['Hollin Tarn', '冬青湖'],
  plot: ['Back plot, No. 9', '后坡菜地九号'],
  harbour: ['Harbour Street', '港口街'],
  tram: ['Line 9, last car', '九路末班车'],
  home: ['Home', '家'],
  oldHouse: ["Dad's house", '爸爸的老房子'],
} as const satisfies Record<string, BilingualText>

/** Tags of the sample entries: English name, Chinese name and, if there is one, the key of the parent tag. */
export const sampleTagNames = {
  mum: ['Mum', '妈妈'],
  dad: ['Dad', '爸爸'],
  wen: ['Wen', '阿文'],
  ola: ['Ola', '奥拉'],
  cat: ['Comma the cat', '逗号（猫）'],
  luck: ['small luck', '🎈小小幸运'],
  sea: ['sea', '海边'],
  city: ['city', '城里'],
  hut: ['hut', '小木屋'],
  autumn: ['autumn', '秋天'],
  garden: ['garden', '菜地'],
  weekend: ['weekend', '周末'],
  rain: [
    'rain that somebody should have told me about before I left the house',
    '出门前该有人告诉我一声的那种雨',
  ],
  kitchen: ['kitchen', '厨房'],
  bread: ['bread', '面包', 'kitchen'],
  soup: ['soup', '汤', 'kitchen'],
  work: ['work', '工作'],
  novel: ['the lighthouse novel', '灯塔小说', 'work'],
  poems: ['thirty-one poems', '三十一首诗', 'work'],
} as const satisfies Record<string, readonly [...BilingualText, parent?: string]>

/** Returns an unusually long text, for an entry that shows how the app handles one. */
function veryLongText(language: 0 | 1): string {
  // English sentences need a space between them and Chinese ones none; `randomText` joins its
  // texts by the same rule. `again` is the line that announces the second pass through the same
  // sentences.
  const [between, again] = language === 0 ? [' ', 'And once more, in order:'] : ['', '再按顺序来一遍：']
  // First pass, row by row: each row of `everydayTexts` becomes one paragraph with all of its
  // alternatives, whereas `randomText` takes at most one from a row. The entry therefore grows
  // with that table, and editing a phrase there changes this text too.
  const told = everydayTexts.map((things) => things.map((words) => words[language]).join(between))
  // Second pass, column by column: day 0 collects the first text of each row, day 1 the second,
  // and so on up to the seventh. A row with five texts has nothing for days 5 and 6; `?? []` lets
  // `flatMap` drop it there. An undefined value left in the list would be joined as an empty text
  // and leave a doubled space in English. Texts after the seventh of a row appear in the first
  // pass only.
  const days = [0, 1, 2, 3, 4, 5, 6].map((day) =>
    everydayTexts.flatMap((things) => things[day]?.[language] ?? []).join(between),
  )
  // Each line becomes a paragraph, and `- ` makes a list item of each day. If `everydayTexts` had
  // 10 rows, this would give 10 + 1 + 7 = 18 lines. There is no line break at either end, because
  // the entry that uses the text puts a heading before it and a quotation after it with breaks of
  // its own.
  return [...told, again, ...days.map((day) => `- ${day}`)].join('\n')
}

/**
 * Oldest first, and `selectFromLife` relies on that: it takes the end of the list for the newest
 * entries. Insert a new entry at its place in time. The type asks for at least one element, so an
 * empty list doesn't compile. The latest moment on the last sample day is a comment at 21:31, the
 * same minute as `lastMinute` in `SampleClock`. `sampleEntries` subtracts the length of this list
 * from the count, so one more written entry means one generated entry less. One entry has empty
 * texts and just a photo, so code can't count on words.
 */
export const writtenEntries: readonly [SampleEntry, ...SampleEntry[]] = [
  {
    at: '2023-11-04 21:40',
    text: [
      'First page. I have begun eleven diaries and finished none, so this one only has to be the twelfth.',
      '第一篇。写过十一本日记，没有一本写到最后。这一本只要当第十二本就好。',
    ],
    mood: 'g_smile',
    weather: 'rain',
  },
  {
    at: '2023-11-12 17:30',
    text: [
      'Aldersea in November: whatever isn’t sea is rain. My room is above the bakery and smells of bread from four in the morning. I am not complaining.',
      '十一月的青石湾，不是海就是雨。租的房间在面包店楼上，凌晨四点就开始香。我没有意见。',
    ],
    weather: 'rain',
    place: 'harbour',
    tags: ['city'],
    photos: ['rain'],
  },
  {
    at: '2023-12-02 23:10',
    text: [
      'First snow. One lamp, nobody under it, and still it kept the light on.',
      '初雪。一盏路灯，灯下没有人，它还是亮着。',
    ],
    mood: 'o_smile',
    weather: 'snow',
    tags: ['city', 'luck'],
    photos: ['snow'],
  },
  {
    at: '2023-12-22 20:15',
    text: [
      'Dumplings with Mum, she there, I here. Mine fell apart, and she laughed until the picture froze. We had each set a third bowl. Nobody mentioned it.',
      '冬至，和妈妈隔着屏幕包饺子。我的全散了，她笑到画面卡住。第三只碗，两边都摆了，谁也没提。',
    ],
    mood: 'g_touch',
    star: 5,
    tags: ['mum', 'dad', 'kitchen'],
    comments: [['2024-12-21 20:40', 'This year only half of them fell apart.', '今年只散了一半。']],
  },
  {
    at: '2024-01-08 09:05',
    text: [
      'I got the novel! 412 pages about a lighthouse keeper who is afraid of the dark. I said yes before I had read page one.',
      '接到那本小说了！四百一十二页，写一个怕黑的守灯塔的人。第一页都没看，我就说了好。',
    ],
    mood: 'g_big_smile',
    star: 4,
    tags: ['novel'],
  },
  {
    at: '2024-02-09 22:50',
    text: [
      'New Year’s Eve for one, with four dishes. I ate the fish from the middle, so that something was left over for next year, as Dad always had it.',
      '除夕，一个人，四个菜。鱼从中间吃起，年年有余，爸爸每年都这么讲。',
    ],
    tags: ['dad', 'kitchen'],
    place: 'home',
  },
  {
    at: '2024-02-18 16:00',
    text: [
      'A year today. I said nothing, planted nothing, walked to the end of the pier and back. It helped more than it had any right to.',
      '一年了。什么也没说，什么也没种，走到栈桥尽头又走回来。比想象的有用。',
    ],
    mood: 'g_sad',
    weather: 'cloud',
    place: 'pier',
    tags: ['dad', 'sea'],
    photos: ['pier'],
  },
  {
    at: '2024-03-17 11:20',
    text: [
      'The baker downstairs is called Ola. She came up with a loaf that had “gone wrong”. Nothing about it had gone wrong.',
      '楼下的面包师叫奥拉。她端上来一只“烤坏了”的面包。哪里也没有坏。',
    ],
    mood: 'o_smile',
    weather: 'sunny',
    star: 3.5,
    tags: ['ola', 'bread'],
    photos: ['coffee'],
    comments: [['2024-05-02 08:12', 'The fourth loaf that has “gone wrong”.', '第四只“烤坏了”的。']],
  },
  {
    at: '2024-04-06 15:45',
    text: [
      'Blossom on the roof of the bus, driven twice through town like a guest.',
      '公交车顶落了一层樱花，被载着在城里绕了两圈，像请来的客人。',
    ],
    weather: 'sunny',
    tags: ['city', 'luck'],
  },
  {
    at: '2024-05-19 22:05',
    text: [
      'Page 100. The keeper has lit the lamp; I have had noodles three nights running. We are both doing our best.',
      '第一百页。守塔人点亮了灯，我连吃了三晚面。大家都尽力了。',
    ],
    mood: 'g_speechless',
    tags: ['novel'],
  },
  {
    at: '2024-06-30 19:30',
    text: [
      'First swim of the year. Eleven strokes; after that it was no longer about style.',
      '今年第一次下海。游了十一下，之后就顾不上姿势了。',
    ],
    mood: 'o_happy',
    weather: 'sunset',
    place: 'pier',
    star: 4,
    tags: ['sea', 'ola'],
    photos: ['pier'],
  },
  {
    at: '2024-07-21 13:10',
    text: [
      'Thirty-three degrees. The ice-cream man gave everybody a second scoop, “against the weather”.',
      '三十三度。卖冰淇淋的大叔给每个人多加了一勺，说是对付天气的。',
    ],
    mood: '🍦',
    weather: 'sunny',
    tags: ['luck'],
  },
  {
    at: '2024-08-10 02:20',
    text: [
      'Couldn’t sleep, counted ships. Four, and one of them was a star.',
      '睡不着，数船。一共四艘，其中一艘是星星。',
    ],
    mood: 'g_sleep',
    weather: 'moonStars',
    tags: ['sea'],
  },
  {
    at: '2024-09-13 17:58',
    text: [
      'Sent. 412 pages, nineteen hours early, and no idea what to do with my hands.',
      '交稿了。四百一十二页，提前十九个小时。两只手忽然不知道放哪里。',
    ],
    mood: 'o_wu_big_smile',
    star: 5,
    tags: ['novel'],
    comments: [['2024-11-02 10:03', 'They keep my title.', '书名用了我的。']],
  },
  {
    at: '2024-10-24 19:03',
    text: [
      'Signed for the flat. Ate corn on the kitchen floor, since there is no table, and it was a very good table.',
      '签了房子的合同。没有桌子，坐在厨房地上啃玉米，地板是张很好的桌子。',
    ],
    mood: 'g_happy',
    place: 'home',
    star: 4.5,
    tags: ['luck'],
    photos: ['wall'],
  },
  {
    at: '2024-11-16 10:30',
    text: [
      'Carried a real table home with Ola: four streets, two rests, one quarrel about which end was the front.',
      '和奥拉抬回一张真桌子。四条街，歇了两次，为哪头算前面吵了一次。',
    ],
    mood: 'o_cool',
    weather: 'cloud',
    tags: ['ola', 'weekend'],
  },
  {
    at: '2024-12-24 21:00',
    text: [
      'Snow, and the whole house smells of oranges. Somebody on the second floor is making jam on Christmas Eve and is not afraid of anything.',
      '又下雪了，整栋楼都是橙子味。二楼有人在平安夜熬果酱，什么都不怕。',
    ],
    weather: 'snow',
    tags: ['city'],
    photos: ['snow'],
  },
  {
    at: '2025-01-28 23:59',
    text: [
      'Mum is here! Eleven kilos of luggage, nine of them food. She has looked into every cupboard and forgiven most of them.',
      '妈妈来了！十一公斤行李，九公斤是吃的。每个柜子她都打开看过，大部分原谅了。',
    ],
    mood: 'o_love',
    place: 'home',
    star: 5,
    tags: ['mum', 'luck'],
    photos: ['persimmon', 'wall'],
    pinned: true,
  },
  {
    at: '2025-02-04 08:20',
    text: [
      'She left this morning. The freezer is full of boxes with dates on them, until April.',
      '她今早走了。冰箱里的盒子都贴着日期，一直排到四月。',
    ],
    mood: 'g_cry',
    weather: 'sunrise',
    tags: ['mum'],
    comments: [
      ['2025-04-11 19:30', 'The last box. Washed it and sent it back.', '最后一盒。洗干净寄回去了。'],
    ],
  },
  {
    at: '2025-03-23 18:40',
    text: [
      'A cat came home with me through the rain, sat down on the manuscript and left one muddy comma. So that is her name.',
      '下雨天，一只猫跟我回家，坐在稿子上，留下一个泥逗号。就叫逗号了。',
    ],
    mood: 'g_love',
    weather: 'rain',
    place: 'home',
    star: 5,
    tags: ['cat', 'luck'],
    photos: ['cat'],
    comments: [
      [
        '2025-03-25 17:05',
        'The vet says: about three years old, and full of opinions.',
        '医生说大约三岁，很有主见。',
      ],
      ['2025-03-26 07:10', 'Confirmed.', '确实。'],
    ],
    pinned: true,
  },
  {
    at: '2025-04-19 14:25',
    text: [
      'They gave me a plot! Earth, a shed, and a spade that must have belonged to somebody patient.',
      '分到一块菜地！有土，有棚，还有一把铁锹，前主人一定很有耐心。',
    ],
    mood: 'o_proud',
    weather: 'sunny',
    place: 'plot',
    tags: ['garden'],
  },
  {
    at: '2025-06-14 23:20',
    text: [
      'Wen wants to sell Dad’s house. I said things. She said them back, and better.',
      '阿文想把爸爸的老房子卖掉。我说了重话，她还回来的更重。',
    ],
    mood: 'g_angry',
    tags: ['wen', 'dad'],
    blur: true,
  },
  {
    at: '2025-06-15 00:05',
    text: [
      '# What I am not going to write to Wen\n- That she left first\n- That I know I left too\n- All of this',
      '# 不会写给阿文的话\n- 是她先走的\n- 我知道我也走了\n- 以上全部',
    ],
    tags: ['wen'],
    deleted: true,
  },
  {
    at: '2025-07-05 21:15',
    text: ['Three weeks. The telephone is very good at not ringing.', '三个星期了。电话很擅长不响。'],
    mood: 'g_sad',
    weather: 'cloud',
    tags: ['wen'],
  },
  {
    at: '2025-08-17 20:30',
    text: [
      'Wrote Wen a letter by hand, because ink can’t be taken back. Four lines about the cat and one that mattered.',
      '给阿文手写了一封信，墨水收不回来。四行写猫，一行写要紧的。',
    ],
    weather: 'sunset',
    tags: ['wen', 'cat'],
    photos: ['coffee'],
  },
  {
    at: '2025-09-06 12:10',
    text: [
      'An answer! She has had the key all this time. Nobody is selling anything. In spring we mend the roof, **badly, but together**.',
      '回信了！钥匙她一直留着。谁也不卖什么。春天我们一起去修屋顶，**修不好也一起**。',
    ],
    mood: 'o_wuyan_cry',
    star: 5,
    tags: ['wen', 'dad', 'luck'],
    comments: [['2025-09-06 12:31', 'Read it to the cat as well.', '也念给猫听了。']],
  },
  {
    at: '2025-10-24 07:15',
    text: ['The cat has taken the good window again.', '那扇好窗，又被猫占了。'],
    star: 4,
    photos: ['cat', 'wall'],
  },
  {
    at: '2025-10-24 22:40',
    text: [
      'Rain on the last tram, and the driver humming all the way to the depot. I stayed on to hear the end.',
      '末班电车上下着雨，司机一路哼到车库。我没下车，想听完。',
    ],
    mood: 'o_awkward',
    weather: 'rain',
    place: 'tram',
    tags: ['city'],
    comments: [['2025-10-25 09:02', 'It was the song from the ice-cream van.', '原来是冰淇淋车的那首。']],
  },
  {
    at: '2025-11-29 18:20',
    text: [
      'Soup of whatever was left since Wednesday, and ginger. Ola wanted the recipe, so I made one up.',
      '把星期三以来剩下的都煮成汤，加了姜。奥拉要菜谱，我现编了一份。',
    ],
    mood: '🍲',
    tags: ['soup', 'ola'],
  },
  {
    at: '2026-01-01 00:20',
    text: ['One wish for the year: fewer.', '新年愿望只有一个：少一点。'],
    weather: 'moonStars',
    photos: ['snow'],
  },
  {
    at: '2026-02-16 23:30',
    text: [
      'New Year’s Eve in three kitchens: Mum, Wen and I, one screen, one fish each. All three of us left the middle.',
      '除夕，三个厨房，妈妈、阿文和我，一块屏幕，一人一条鱼。中间那段，三个人都没动。',
    ],
    mood: 'o_love',
    star: 5,
    tags: ['mum', 'wen', 'dad'],
  },
  {
    at: '2026-03-28 16:45',
    text: [
      'The roof, day two. Wen hands up tiles and I hand down excuses. From up here you see the bend where Dad used to stop for the view. He was out of breath. We never knew.',
      '修屋顶第二天。阿文往上递瓦，我往下递借口。从上面看得见那个弯道，爸爸总在那里停下来看风景。原来他是在喘气，我们一直不知道。',
    ],
    mood: 'g_touch',
    weather: 'sunny',
    place: 'oldHouse',
    star: 5,
    tags: ['wen', 'dad'],
    photos: ['ridge', 'path'],
    comments: [
      [
        '2026-04-20 21:00',
        'It rained there last night. Two drops, says the neighbour.',
        '昨晚那边下雨了。邻居说，漏了两滴。',
      ],
    ],
    pinned: true,
  },
  {
    at: '2026-04-12 10:15',
    text: [
      'Sowed the beans Dad’s way: two for the earth, one for the birds.',
      '种豆子，照爸爸的办法：两颗给土，一颗给鸟。',
    ],
    weather: 'cloud',
    place: 'plot',
    tags: ['garden', 'dad'],
    photos: ['beans'],
  },
  {
    at: '2026-05-30 17:25',
    text: [
      'The book is in a window on Harbour Street. I walked past it four times, so that it wouldn’t notice.',
      '那本书摆在港口街的橱窗里。我来回走了四趟，装作路过。',
    ],
    mood: 'o_shy',
    place: 'harbour',
    star: 5,
    tags: ['novel', 'luck'],
    comments: [
      ['2026-05-31 10:40', 'Ola has bought three. She doesn’t read Chinese.', '奥拉买了三本。她不懂中文。'],
    ],
  },
  {
    at: '2026-06-21 22:50',
    text: ['The longest day of the year, and we used all of it.', '一年里最长的一天，我们一点没剩。'],
    mood: 'g_happy',
    weather: 'sunset',
    place: 'pier',
    star: 4.5,
    tags: ['sea', 'ola', 'weekend'],
    photos: ['pier', 'fire', 'coffee'],
  },
  {
    at: '2026-07-11 09:30',
    text: [
      'New work: poems. Thirty-one of them, most shorter than this entry, and they will take until spring.',
      '新的活：诗。三十一首，大多比这篇日记还短，要译到明年春天。',
    ],
    tags: ['poems'],
  },
  {
    at: '2026-08-08 22:00',
    text: [
      'Recorded the rain for Mum, who hasn’t had any for a month.',
      '给妈妈录了一段雨声。她那边一个月没下雨了。',
    ],
    mood: 'g_smile',
    weather: 'rain',
    tags: ['mum'],
    hasRainSound: true,
    comments: [['2026-08-09 08:45', 'She played it to the tomatoes.', '她放给番茄听了。']],
  },
  {
    at: '2026-08-23 07:40',
    text: ['Comma has caught a sock. We are very proud of her.', '逗号抓到一只袜子。大家都为她骄傲。'],
    mood: '🧦',
    tags: ['cat'],
    photos: ['cat'],
  },
  {
    at: '2026-09-05 11:00',
    text: [
      'My first bread without help. Ola ate two slices and said: “It has structure.”',
      '第一次自己烤面包。奥拉吃了两片，说：“有结构。”',
    ],
    mood: 'o_proud',
    tags: ['bread', 'ola', 'weekend'],
  },
  {
    at: '2026-09-19 20:10',
    text: [
      'Booked the hut for October. There is one photograph of it on the web, and it shows the door.',
      '订了十月的小木屋。网上只有一张照片，拍的是门。',
    ],
    tags: ['hut'],
  },
  {
    at: '2026-10-01 08:00',
    text: [
      'October. Hung the big coat beside the door, just so that it knows.',
      '十月了。把厚大衣挂到门口，先跟它打个招呼。',
    ],
    mood: 'g_smile',
    weather: 'cloud',
    tags: ['autumn'],
  },
  {
    at: '2026-10-02 18:35',
    text: [
      'Read a whole poem at the bus stop. It has four lines, and the bus was late. Perfect.',
      '在车站读完一整首诗。诗有四行，车晚点，正好。',
    ],
    mood: 'o_smile',
    weather: 'rain',
    place: 'harbour',
    tags: ['poems', 'city'],
    photos: ['rain'],
  },
  {
    at: '2026-10-04 10:20',
    text: [
      'Slept until ten, drank this, thought about sleeping.',
      '睡到十点，喝了这一杯，又考虑了一下睡觉。',
    ],
    mood: 'g_sleep',
    weather: 'cloud',
    tags: ['weekend'],
    photos: ['coffee'],
  },
  {
    at: '2026-10-05 16:10',
    text: ['Ten past four. The window has moved to the other wall.', '四点十分，窗户搬到对面墙上去了。'],
    mood: 'o_smile',
    weather: 'sunny',
    place: 'home',
    photos: ['wall'],
  },
  {
    at: '2026-10-07 14:50',
    text: ['The printer prints. For everybody else.', '打印机能打，只是不给我打。'],
    mood: 'g_speechless',
    tags: ['work'],
  },
  {
    at: '2026-10-08 21:30',
    text: [
      'Poem seven. One word since Monday, and the word is “almost”.',
      '第七首。从星期一到现在译出一个词：几乎。',
    ],
    tags: ['poems'],
  },
  {
    at: '2026-10-09 15:05',
    text: [
      'Went up to see whether the pines were still there. Most of them.',
      '上山去看松树还在不在。大部分在。',
    ],
    mood: 'g_big_smile',
    weather: 'cloud',
    tags: ['autumn'],
    photos: ['pines'],
  },
  {
    at: '2026-10-10 22:15',
    text: [
      'Ola is forty. She baked the cake herself, “so that it gets done properly”, and cried when we sang.',
      '奥拉四十岁了。蛋糕是她自己烤的，说“这样才靠谱”，我们一唱歌她就哭了。',
    ],
    mood: 'o_love',
    star: 4.5,
    tags: ['ola', 'bread'],
  },
  {
    at: '2026-10-11 16:20',
    text: [
      'Broad beans from the back plot, the very last of them. Dad would have said a week too late, and then finished the bowl before we sat down.',
      '后坡最后一批蚕豆。爸爸一定会说晚摘了一星期，然后不等我们坐下，就把一碗吃完了。',
    ],
    mood: 'g_shy',
    weather: 'sunny',
    place: 'plot',
    star: 4,
    tags: ['garden', 'dad'],
    photos: ['beans', 'wall'],
    comments: [
      ['2026-10-11 19:02', 'With butter and nothing else.', '只放黄油，别的什么也不放。'],
      ['2026-10-13 08:31', 'Froze two bags. Labelled them this time.', '冻了两袋，这次贴了标签。'],
      ['2026-10-24 20:09', 'Mum says that is exactly when he picked them.', '妈妈说，他就是那时候摘的。'],
    ],
  },
  {
    at: '2026-10-13 19:45',
    text: [
      'Mum’s knee again. She blames the weather. The weather won’t comment.',
      '妈妈的膝盖又疼了。她怪天气，天气不表态。',
    ],
    mood: 'o_sad',
    weather: 'rain',
    tags: ['mum'],
  },
  {
    at: '2026-10-14 20:05',
    text: [
      'The knee is better. She danced on the phone; I could hear it.',
      '膝盖好了。她在电话那头跳了两步，我听见了。',
    ],
    mood: 'g_smile',
    tags: ['mum', 'luck'],
  },
  {
    at: '2026-10-16 13:30',
    text: [
      'Two hours along this, and Ola with the map upside down, perfectly confident.',
      '沿着这条路走了两个小时，奥拉把地图拿倒了，信心十足。',
    ],
    mood: 'o_cool',
    weather: 'sunny',
    place: 'tarn',
    tags: ['hut', 'autumn', 'ola'],
    photos: ['path'],
  },
  {
    at: '2026-10-17 08:40',
    text: ['No signal up here, but two of every mountain.', '山里没有信号，山倒是每座都有两个。'],
    mood: 'g_happy',
    weather: 'sunrise',
    place: 'tarn',
    star: 5,
    tags: ['hut', 'autumn'],
    photos: ['lake'],
  },
  {
    at: '2026-10-18 19:30',
    text: [
      '# Last night at the hut\nWe let the fire go down on purpose. Without it the lake came back, then the far shore, then more stars than there is any use for.\n{stars fire lake}\nOla said the quiet had a **shape**, and for once nobody made a joke.\nHome tomorrow. Must remember: the key lives under the third stone.',
      '# 木屋的最后一晚\n我们故意让火小下去。火一暗，湖回来了，然后是对岸，然后是多得用不完的星星。\n{stars fire lake}\n奥拉说，安静是有**形状**的，这次没有人开玩笑。\n明天回家。要记住：钥匙在第三块石头下面。',
    ],
    mood: 'o_happy',
    weather: 'moonStars',
    place: 'tarn',
    star: 5,
    tags: ['hut', 'autumn', 'luck'],
  },
  {
    at: '2026-10-19 06:10',
    text: ['Up at half past four for the ridge. It was awake already.', '四点半起来看山。它比我先醒。'],
    mood: 'g_shock',
    weather: 'sunrise',
    place: 'tarn',
    star: 4,
    tags: ['hut'],
    photos: ['ridge'],
  },
  {
    at: '2026-10-21 12:05',
    text: [
      'A parcel from Mum: three persimmons, each in a sock of its own.',
      '妈妈寄来三个柿子，一个穿一只袜子。',
    ],
    mood: 'o_shy',
    place: 'home',
    tags: ['mum', 'autumn'],
    photos: ['persimmon'],
  },
  {
    at: '2026-10-22 07:50',
    text: ['Rain', '下雨'],
    weather: 'rain',
    tags: ['rain', 'city'],
    hasRainFilm: true,
  },
  {
    at: '2026-10-22 17:15',
    text: ['A cold. Ola put soup on the stairs and ran.', '感冒了。奥拉把汤放在楼梯上，转身就跑。'],
    mood: 'g_mask',
    weather: 'rain',
    tags: ['soup', 'ola'],
  },
  {
    at: '2026-10-22 22:40',
    text: [
      `# What I never wrote down this summer\n${veryLongText(0)}\n> So that it stands somewhere.`,
      `# 这个夏天没有写下来的事\n${veryLongText(1)}\n> 总得有个地方放着。`,
    ],
    star: 2.5,
    tags: ['novel'],
  },
  {
    at: '2026-10-22 23:10',
    text: [
      'Wen asked whether I am ever lonely here. I said no before she had finished, which is an answer too.',
      '阿文问我一个人在这边孤不孤单。她还没说完我就说不，这也算一种回答。',
    ],
    mood: 'g_sad',
    tags: ['wen'],
    photos: ['stars'],
    blur: true,
  },
  {
    at: '2026-10-23 08:10',
    text: ['', ''],
    weather: 'sunny',
    photos: ['pines'],
  },
  {
    at: '2026-10-23 15:40',
    text: [
      'Found this in my own book, on page 31. I have no idea which autumn I was saving.',
      '在自己译的书里翻到这片叶子，第三十一页。想不起存的是哪一年的秋天。',
    ],
    mood: 'o_kiss',
    weather: 'sunny',
    tags: ['autumn', 'novel'],
    photos: ['maple'],
  },
  {
    at: '2026-10-24 08:05',
    text: [
      '# Saturday, gently\n[x] Take the bread tin back to Ola\n[x] Tulip bulbs in before the frost\n[ ] Post the letter to Wen\n[ ] Nothing at all after six',
      '# 星期六，慢慢来\n[x] 把面包模子还给奥拉\n[x] 霜冻前种下郁金香\n[ ] 给阿文的信寄出去\n[ ] 六点以后什么也不做',
    ],
    weather: 'cloud',
    tags: ['weekend'],
  },
  {
    at: '2026-10-24 13:20',
    text: [
      'Sorted the hut photos at last. Three days, one lake, no signal, and these nine I would carry out of a fire.',
      '终于理好了木屋的照片。三天，一个湖，没有信号。家里着火的话，我会带走这九张。',
    ],
    mood: 'o_wu_big_smile',
    weather: 'sunny',
    place: 'tarn',
    tags: ['hut', 'autumn'],
    photos: ['lake', 'pines', 'coffee', 'ridge', 'stars', 'maple', 'path', 'fire', 'persimmon'],
    comments: [
      ['2026-10-24 13:41', 'Ola: where is the one with the map?', '奥拉：拿着地图的那张呢？'],
      ['2026-10-24 13:42', 'Upside down, like the map.', '倒着，跟地图一样。'],
      ['2026-10-24 14:10', 'Print the lake for Mum.', '湖那张洗出来给妈妈。'],
      ['2026-10-24 15:26', 'And the fire for Wen.', '火那张给阿文。'],
      ['2026-10-24 15:27', 'And the persimmons weren’t even there.', '柿子根本不是在那儿拍的。'],
    ],
  },
  {
    at: '2026-10-24 17:52',
    text: [
      'The man with the thermos was on the pier again. “Eleven years of these,” he said, “and not one repeat.”',
      '栈桥尽头又遇见那位带保温杯的大叔。他说看了十一年日落，没有一次重样，所以明天还来。',
    ],
    weather: 'sunset',
    place: 'pier',
    star: 4.5,
    tags: ['sea'],
    photos: ['pier'],
  },
  {
    at: '2026-10-24 21:12',
    text: [
      'Mum rang while I was shelling beans, and we talked for the whole bowl. Nothing happened, twice over.',
      '剥豆子的时候妈妈打来电话，一碗豆子剥完，话也说完了。什么大事都没有，说了两遍。想记住这样的晚上。',
    ],
    mood: 'g_love',
    weather: 'moonStars',
    tags: ['mum', 'luck'],
    comments: [
      [
        '2026-10-24 21:20',
        'She has just rung again. The beans were the news.',
        '她刚才又打来了。豆子就是新闻。',
      ],
      ['2026-10-24 21:31', 'Three times over, then.', '那就是说了三遍。'],
    ],
  },
  {
    at: '2027-01-01 00:00',
    text: [
      'To whoever I am by now: did the tulips come? Is the cat still on the manuscript? You were happy when you wrote this. Check whether you are.',
      '写给那时候的我：郁金香开了吗？猫还坐在稿子上吗？写这些的时候你很高兴。看看现在是不是。',
    ],
    mood: '💌',
    isCapsule: true,
  },
]
