/*
 * Holds the phrases from which generated entries and tag names are put together, as plain data
 * without any logic. Each phrase is a pair with English first and Chinese second, and a reader
 * picks one side by position, so the two must stay in this order and say the same thing. A weather
 * row carries a third value after the pair, which has to suit both sentences. The five groups of
 * everyday texts have eight alternatives each, and one text from a group must make sense beside
 * any text from the others. Code that picks by a seeded random number can give other entries once
 * a list grows or changes its order.
 */
import type { Weather } from '#common/records/entries/weather.ts'
import type { BilingualText } from './written_entries.ts'

/** Descriptions of the day's weather, each with the matching weather value. */
export const weatherTexts: readonly (readonly [...BilingualText, Weather])[] = [
  ['Fog until noon.', '雾到中午才散。', 'cloud'],
  ['It rained a little and thought better of it.', '下了几滴雨，又改了主意。', 'rain'],
  ['Wind from the sea, hats from everybody.', '海上来的风，满街追帽子的人。', 'cloud'],
  ['A clear morning, cold at the edges.', '早晨很晴，边上有点冷。', 'sunny'],
  ['Grey, but a friendly grey.', '阴天，不过是和气的那种阴。', 'cloud'],
  ['All windows open, and every radio in the street.', '家家开着窗，整条街的收音机都听得见。', 'sunny'],
  ['Hail, three minutes of it, like applause.', '下了三分钟冰雹，像鼓掌。', 'rain'],
  ['Sun on the kitchen floor until eleven.', '厨房地上的太阳，一直待到十一点。', 'sunny'],
]

/** Small things that can happen on any day. A generated entry takes some of the rows, in this order, and one text from each. */
export const everydayTexts: readonly (readonly BilingualText[])[] = [
  [
    ['Four pages today, and one of them good.', '今天译了四页，有一页是好的。'],
    ['Looked for one word all morning and found it in the shower.', '一个词找了一上午，洗澡的时候找到了。'],
    ['Two hours on the phone about a comma. It stays.', '为一个逗号打了两小时电话。逗号留下了。'],
    ['Answered every letter, even the long one.', '所有的信都回了，长的那封也回了。'],
    ['Deleted yesterday’s page. Yesterday’s coffee was fine.', '删掉了昨天那一页。昨天的咖啡没有错。'],
    ['Worked in the library, next to a man who read maps.', '在图书馆干活，旁边的人在读地图。'],
    ['The invoice is paid, 100% of it.', '稿费到了，100%，一分不少。'],
    ['Nothing finished, three things begun.', '一件也没做完，开了三个头。'],
  ],
  [
    ['Noodles with too much vinegar, on purpose.', '面里醋放多了，故意的。'],
    ['Two tomatoes, with salt and nothing else.', '两个番茄，只放盐。'],
    ['Burnt the rice, kept the crust.', '饭烧焦了，锅巴留着。'],
    ['The bakery sent up two rolls, still warm.', '楼下面包店送上来两个小面包，还热着。'],
    ['Made soup for one and had it for two days.', '煮了一人份的汤，喝了两天。'],
    ['Tea, the good one, for no reason.', '喝了那罐好茶，没有理由。'],
    ['Pancakes for supper. I am a grown woman.', '晚饭吃煎饼。我是大人了。'],
    ['Tried Mum’s aubergines. They are still Mum’s.', '试着做妈妈的茄子。还是妈妈的好。'],
  ],
  [
    ['Wen sent a photo of her shoes, without a comment.', '阿文发来一张她鞋子的照片，没有解释。'],
    ['Mum has learnt to send stickers. All of them.', '妈妈学会发表情了。她全都发了。'],
    ['The neighbour’s boy can whistle now, and does.', '邻居家的小孩学会了吹口哨，一直在吹。'],
    [
      'An old man held the door and said: “Moscow, 1971, the same wind.”',
      '一位老人替我扶着门，说：“莫斯科，一九七一年，也是这样的风。”',
    ],
    ['Ran into the postman, who was lost as well.', '碰见邮递员，他也迷路了。'],
    ['Somebody on the bus laughed in their sleep.', '公交车上有人睡着了还在笑。'],
    [
      'Sat with a friend for an hour and said nothing. A good hour.',
      '和朋友坐了一个小时，谁也没说话。很好的一个小时。',
    ],
    ['The bookshop lady keeps a chair for me now.', '书店的阿姨给我留了一把椅子。'],
  ],
  [
    ['Walked home the long way, by the boats.', '绕远路回家，从船边走。'],
    ['The ferry came in backwards. Nobody asked.', '渡船倒着进的港，没有人问。'],
    ['Bought a lamp, carried it home lit in my mind.', '买了一盏灯，抱回家的路上，心里已经点亮了。'],
    ['Found the other glove.', '另一只手套找到了。'],
    ['A gull looked in at the window and disagreed.', '海鸥往窗里看了一眼，不太赞成。'],
    ['Watered the flowers and most of my shoes.', '给花浇了水，鞋也浇了大半。'],
    ['There is a new bench on the pier. It faces the right way.', '栈桥上添了一把长椅，朝向是对的。'],
    ['Missed the tram and got the sunset.', '错过了电车，赶上了日落。'],
  ],
  [
    ['Wrote this diary lying down, hence the handwriting.', '躺着写的日记，字就这样了。'],
    ['In bed by ten, which is the news.', '十点上床，这就是今天的新闻。'],
    ['I would like to keep this one.', '这样的一天，想留着。'],
    ['Tomorrow: less.', '明天少一点。'],
    ['Thought of Dad at the traffic lights, and it was all right.', '等红灯的时候想起爸爸，没有关系。'],
    ['Can’t remember what I was worried about. Good.', '想不起来白天在担心什么。很好。'],
    ['The stars were out, all in their places.', '星星都出来了，一颗没少。'],
    ['Read two pages, the same two as yesterday.', '看了两页书，和昨天是同样的两页。'],
  ],
]

/** Parts of tag names for large diaries. Each name combines one of `kinds` with one of `things`. */
export const tagNameParts: {
  /**
   * The describing half of a name. The English words need a space before the thing, as in 'quiet
   * walks', while the Chinese ones are joined directly, as in '安静的散步'. That is why a Chinese word
   * brings its own 的 where it needs one, and words such as '旧' or '纸' go without. With 20 kinds
   * and 25 things there are 500 different pairs, so a caller that needs more names than that would
   * have to repeat some.
   */
  readonly kinds: readonly BilingualText[]
  /**
   * The named half, in the plural in English, so that it fits after each kind without an article.
   * Because 20 and 25 share the factor 5, walking through both lists in step would repeat after
   * only 100 names. To reach all 500, one list has to advance after a full round of the other. A
   * new thing has to read well after all the kinds, in both languages.
   */
  readonly things: readonly BilingualText[]
} = {
  kinds: [
    ['quiet', '安静的'],
    ['early', '早晨的'],
    ['borrowed', '借来的'],
    ['half', '半个'],
    ['blue', '蓝色'],
    ['forgotten', '忘掉的'],
    ['northern', '北方的'],
    ['sunday', '星期天的'],
    ['small', '小小的'],
    ['first', '第一次'],
    ['rainy', '下雨的'],
    ['Wen’s', '阿文的'],
    ['open', '开着的'],
    ['late', '晚到的'],
    ['paper', '纸'],
    ['winter', '冬天的'],
    ['warm', '温暖的'],
    ['long', '长长的'],
    ['old', '旧'],
    ['unfinished', '没写完的'],
  ],
  things: [
    ['walks', '散步'],
    ['letters', '信'],
    ['books', '书'],
    ['recipes', '菜谱'],
    ['boats', '船'],
    ['songs', '歌'],
    ['windows', '窗'],
    ['towns', '小城'],
    ['dreams', '梦'],
    ['plans', '计划'],
    ['lists', '清单'],
    ['birds', '鸟'],
    ['trains', '火车'],
    ['gifts', '礼物'],
    ['films', '电影'],
    ['gardens', '花园'],
    ['words', '词'],
    ['bridges', '桥'],
    ['shops', '小店'],
    ['mornings', '早晨'],
    ['maps', '地图'],
    ['coats', '大衣'],
    ['islands', '岛'],
    ['stories', '故事'],
    ['photographs', '照片'],
  ],
}
