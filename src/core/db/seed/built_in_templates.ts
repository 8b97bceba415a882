/*
 * Builds the templates that a diary is seeded with, each as an id, a title and a JSON body in the
 * current language. A body is a function that receives a translator and returns lines, so both
 * languages share one layout and no text is chosen before `templates` is read. The first argument
 * of `richTextLine` formats the whole line, whereas a pair formats only its own words. A new
 * template needs an entry in `bodies` and one in `chineseTitles`, whose type makes the compiler
 * ask for it.
 */
import { currentLanguage } from '#common/texts/language.ts'
import { richTextFromLines, richTextLine } from './rich_text_from_lines.ts'

/**
 * Formats for whole lines, which end up on the line break that closes the line. They can be
 * merged: `{ ...done, ...right }` is a ticked item at the right edge. Two kinds of list can't be
 * merged, because both use the key `list` and the later one would replace the earlier.
 */
const centred = { align: 'center' }
const right = { align: 'right' }
const numbered = { list: 'ordered' }
const toDo = { list: 'unchecked' }
const done = { list: 'checked' }
const bulleted = { list: 'bullet' }
const quote = { blockquote: true }
/**
 * The formats from here on are for words inside a line, so they go into a pair with their text and
 * not into the first argument of `richTextLine`.
 */
const grey = { color: '#9e9e9e' }
const pale = { color: '#bdbdbd' }
const paleHint = { ...pale, underline: true }
const mutedBrown = { color: '#8d6e63' }
const label = { bold: true, underline: true, color: '#4e342e', background: '#ffcc80' }

/** Returns one of the two texts: the one in the app's current language. */
type Translate = (english: string, chinese: string) => string

/**
 * Texts of the built-in templates. The names of the templates are part of their ids, so they are the same in every language.
 */
const bodies = {
  'Weekly work meals': (t: Translate) => [
    richTextLine({ header: 1, ...centred }, t('Weekly work meals', '一周工作餐')),
    richTextLine(right, t('Mar.', '3月')),
    richTextLine(toDo, t('A meal ordered just for me', '一个人好好点的一餐')),
    richTextLine({}, t('Mon 3/4 12:10, photo 1', '周一 3/4 12:10，图1')),
    richTextLine({}, [t('Braised pork on rice', '卤肉饭'), { color: '#fff59d', background: '#e65100' }]),
    richTextLine({}, t('Home cooking, the little shop on the corner, ', '家常菜，街角小店，'), [
      t('$9', '¥28'),
      { color: '#e53935' },
    ]),
    richTextLine({}, [t('How did it taste? First bite, last bite:', '味道如何？第一口和最后一口：'), grey]),
    richTextLine({}, [t('What I know now about ordering here:', '下次点餐要记住的：'), grey]),
    richTextLine({}, [t('Would I order it again, and with whom?', '还会再点吗？想和谁一起吃？'), grey]),
  ],

  'Your daily report is waiting': (t: Translate) => [
    richTextLine(
      { header: 3, ...centred },
      t('Walk slowly, the evening waits for you ', '慢慢走，晚风会等你 '),
      [t('Lyric of the day', '今日歌词'), pale],
    ),
    richTextLine({}, [t('Month / day', '月 / 日'), mutedBrown]),
    richTextLine({}, [t('Weekday, and the weather outside', '星期几，窗外的天气'), mutedBrown]),
    ...section(
      t('Body and mind', '身体和心情'),
      t('How do I feel, from head to toe?', '从头到脚，今天感觉怎样？'),
    ),
    ...section(
      t('Happy things and small wins', '开心的事和小成就'),
      t('Small ones count twice.', '越小的事，越值得记下。'),
    ),
    ...section(
      t('Problems, taken apart', '拆开来看的问题'),
      t('What was it really, and what did I do?', '它到底是什么？我做了什么？'),
    ),
    richTextLine(toDo, t('🇯🇵 Japanese', '🇯🇵 日语')),
    richTextLine(toDo, t('🔤 English', '🔤 英语')),
    richTextLine(toDo, t('🎧 A podcast', '🎧 播客')),
    richTextLine(toDo, t('📖 Reading', '📖 阅读')),
    richTextLine(toDo, t('🧘 Stretching', '🧘 拉伸')),
    richTextLine(quote, t('One more thing that I achieved today: ', '今天的额外成就：')),
    richTextLine(
      quote,
      t('What I let fall apart, and how I build it anew: ', '打碎的自己，和重新拼起来的自己：'),
    ),
    richTextLine({}, [t('Keep ', '保持 '), { bold: true }], [t('what did me good', '让我变好的事'), pale]),
    richTextLine(
      {},
      [t('Improve ', '改进 '), { bold: true }],
      [t('what could be easier', '可以更轻松的事'), pale],
    ),
    richTextLine(
      {},
      [t('Stop ', '停止 '), { bold: true }],
      [t('what only costs me strength', '只会消耗我的事'), pale],
    ),
    richTextLine(
      {},
      [t('Start ', '开始 '), { bold: true }],
      [t('what I have put off long enough', '拖了很久的事'), pale],
    ),
  ],

  'Reading notes': (t: Translate) => [
    ...notes(t('New words', '生词'), t('A word, and the sentence it lives in', '一个词，和它所在的句子')),
    ...notes(t('Excerpts', '摘抄'), t('A line that I want to find again', '想再次遇见的一句话')),
    ...notes(t('In my own words', '我的复述'), t('What the author is telling me', '作者想告诉我的是')),
    ...notes(t('What I will do', '行动'), t('One small step, this week', '这周就能迈出的一小步')),
    ...notes(
      t('What I know from my own life', '我的经历'),
      t('It reminds me of the time when', '它让我想起那次'),
    ),
    richTextLine({}, [t('Loose thoughts', '随想'), label]),
    richTextLine({}),
    richTextLine(right, t('From “Book title”, p. ', '摘自《书名》，第 页')),
  ],

  'Universe News Centre / A Word from Calvorin': (t: Translate) => [
    richTextLine({ header: 3, ...centred }),
    richTextLine({ header: 3, ...centred }, [
      t('#Today’s topic#', '#今日话题#'),
      { bold: true, italic: true },
    ]),
    richTextLine(centred, t('If you ask me, ', '要我说呀，')),
  ],

  'Song medley': (t: Translate) => [
    richTextLine({}, [t('Song title', '歌名'), { bold: true, underline: true }]),
    richTextLine({}, [t('Album: ', '专辑：'), { italic: true }]),
    richTextLine({}, [t('Singer or band: ', '歌手 / 乐队：'), { italic: true }]),
    richTextLine(
      { header: 3 },
      ['00:00 ', { color: '#80deea' }],
      t('the line that made me stop', '让我停下来的那一句'),
    ),
    richTextLine({}, [t('What are you thinking of at this moment?', '此刻，你在想什么？'), grey]),
    richTextLine({ ...done, ...right }, t('Added to the playlist', '已加入歌单')),
  ],

  "Critics' chair / Lost in light and shadow": (t: Translate) => [
    richTextLine({ header: 3 }, t('Title: ', '片名：')),
    richTextLine(right, t('Director: ', '导演：')),
    richTextLine(right, t('Cast: ', '主演：')),
    richTextLine(
      right,
      t('Film / series / variety show / animation / documentary', '电影 / 剧集 / 综艺 / 动画 / 纪录片'),
    ),
    richTextLine(right, t('Watched on: ', '播放平台：')),
    richTextLine(bulleted, [t('What it is about', '剧情简介'), { color: '#1a237e', background: '#e8eaf6' }]),
    richTextLine(quote),
    richTextLine(bulleted, [
      t('How it was to watch', '观影感受'),
      { color: '#1b5e20', background: '#e0f2f1' },
    ]),
    richTextLine({}, t('The scene that stays with me: ', '留在心里的那一幕：')),
  ],
}

/** Returns the lines of a section in a template: a quoted heading with a hint, and three empty list items. */
function section(title: string, hint: string) {
  // The space is a piece of its own without a format, so neither the bold title nor the underlined
  // hint extends over it. The heading becomes four operations: title, space, hint, and the line
  // break that carries the quote format.
  const heading = richTextLine(quote, [title, { bold: true }], ' ', [hint, paleHint])
  // An empty item is just a line break with the list format. As the three are equal and touch,
  // `richTextFromLines` joins them into one operation with the text "\n\n\n", which still stands
  // for three items.
  return [heading, richTextLine(numbered), richTextLine(numbered), richTextLine(numbered)]
}

function notes(title: string, placeholder: string) {
  // The title's line has no format of its own, so its line break is joined with the plain
  // placeholder that follows. The result is three operations: the labelled title, "\n" with the
  // placeholder, and "\n\n" with the list format. The first of these two breaks ends the item with
  // the placeholder, the second is an empty item.
  return [richTextLine({}, [title, label]), richTextLine(numbered, placeholder), richTextLine(numbered)]
}

/** Titles of the built-in templates in Chinese. */
const chineseTitles: Readonly<Record<keyof typeof bodies, string>> = {
  'Weekly work meals': '一周工作餐',
  'Your daily report is waiting': '今日日报，等你来写',
  'Reading notes': '读书笔记',
  'Universe News Centre / A Word from Calvorin': '宇宙新闻中心 / Calvorin 有话说',
  'Song medley': '歌曲串烧',
  "Critics' chair / Lost in light and shadow": '影评席 / 沉醉光影',
}

export const VomoTemplate = {
  /** The built-in templates in the current language. */
  get templates() {
    // Read again at each access, so the texts follow a change of language. Every language other
    // than English gets the Chinese texts.
    const isEnglish = currentLanguage() === 'en'
    const t: Translate = (english, chinese) => (isEnglish ? english : chinese)
    // The key of a body is its id, its English title and the way to its Chinese title at once.
    // "Song medley" has the id "template_Song medley" in both languages, but the title "歌曲串烧" in
    // Chinese. Renaming a key therefore changes the id, and a diary that has the old row would get
    // a second template beside it.
    return (Object.keys(bodies) as (keyof typeof bodies)[]).map((name) => ({
      id: `template_${name}`,
      title: t(name, chineseTitles[name]),
      content: richTextFromLines(bodies[name](t)),
    }))
  },
}
