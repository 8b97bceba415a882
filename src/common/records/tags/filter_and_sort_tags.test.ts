/*
 * Runs the functions that select, sort and search tags on one small tree and compares the results
 * as text. `tagged` builds tags whose state is marked in their names, and `outline` prints them
 * with their children in parentheses, so an expected string shows selection, grouping and order at
 * once. The last tests cover emoji and the conversion of tags to stored rows and back.
 */
import { expect, test } from 'vitest'
import type { Instant } from '#common/time/instant.ts'
import { TagList } from './filter_and_sort_tags.ts'
import { PinYin } from './pin_yin.ts'
import { searchSelectableTags } from './search_selectable_tags.ts'
import { Tag } from './tag.ts'
import { DiaryTagDataMapper, TagMapper } from './tag_mapper.ts'

const time = 0 as Instant

/** Creates a tag with children for a test. "*" in a name makes the tag pinned, "~" makes it archived. */
function tagged(name: string, ...children: string[]): Tag {
  return Tag.of({
    id: name,
    tag: name,
    level: 1,
    position: 0,
    pinPosition: name.includes('*') ? 1 : 0,
    archived: name.includes('~'),
    deleted: false,
    createTime: time,
    updateTime: time,
    children: children.map((child) => ({ ...tagged(child), parentId: name, parent: name })),
  })
}

const outline = (tags: readonly Tag[]): string =>
  tags.map(({ tag, children }) => (children.length ? `${tag}(${outline(children)})` : tag)).join(' ')

const outlineOfNames = (tags: readonly Tag[]) => tags.map(({ tag }) => tag).join(' ')

const tree = [
  tagged('a*', 'a1', 'a2~', 'a3*'),
  tagged('b', 'b1', 'b2~', 'b3*'),
  tagged('c~', 'c1', 'c2~', 'c3*'),
  tagged('d', 'd1~', 'd2~'),
  tagged('e'),
]

// In the archived row, a2~ and b2~ stand alone because each is its parent's only archived child,
// while d has two and keeps them below it. c3* is missing under c~ because it is pinned.
test.each([
  ['pinned tags', TagList.level1ToPinTag, 'a*(a1 a3*) b3* c3*'],
  ['tags that are neither pinned nor archived', TagList.level1ToNormalTag, 'b(b1) d e'],
  ['archived tags', TagList.level1ToArchivedTag, 'a2~ b2~ c~(c1 c2~) d(d1~ d2~)'],
  [
    'all tags',
    TagList.level1ToAllTag,
    'a*(a1 a2~ a3*) a1 a2~ a3* b(b1 b2~ b3*) b1 b2~ b3* c~(c1 c2~ c3*) c1 c2~ c3* d(d1~ d2~) d1~ d2~ e',
  ],
  ['the tag that a search finds', (tags: readonly Tag[]) => TagList.levelToSearchTag(tags, 'B2'), 'b(b2~)'],
  [
    'the tag that a search finds, with all children',
    (tags: readonly Tag[]) => TagList.levelToSearchTag(tags, 'C'),
    'c~(c1 c2~ c3*)',
  ],
  [
    'all tags for an empty search',
    (tags: readonly Tag[]) => TagList.levelToSearchTag(tags, ''),
    outline(tree),
  ],
])('lists %s', (_, section, expected) => {
  expect(outline(section(tree))).toBe(expected)
})

/**
 * Children occur twice here, inside their parent and on their own. That is how a pinned child such
 * as b3* gets into the list of pinned tags although b isn't pinned.
 */
const all = TagList.level1ToAllTag(tree)

// With e, a3* and b chosen, b1 is still offered without its parent, and the group that held only e
// is dropped because it is empty.
test.each([
  ['all tags', {}, 'a3* b3* c3* | a* a1 a2~ a3* | e | b b1 | d'],
  [
    'archived tags too',
    { withArchived: true },
    'a3* b3* c3* | a* a1 a2~ a3* | e | b b1 b2~ | c~ c1 c2~ | d d1~ d2~',
  ],
  ['only tags that are not chosen yet', { chosen: ['e', 'a3*', 'b'] }, 'b3* c3* | a* a1 a2~ | b1 | d'],
  ['a tag with its children for its name', { word: 'B' }, 'b3* | b b1'],
  ['a pinned child for its whole path', { word: 'a*/A1' }, 'a1'],
  ['nothing for a space after the name', { word: 'b ' }, ''],
])('suggests %s', (_, search, expected) => {
  const runs = searchSelectableTags(all, all.filter(TagMapper.isPinned), {
    word: '',
    chosen: [],
    withArchived: false,
    ...search,
  })
  expect(runs.map(outlineOfNames).join(' | ')).toBe(expected)
})

test('sorts tags by pronunciation without their first emoji', async () => {
  const tags = ['银行', '🐱猫', 'dog', '重庆', '🌙', 'Zoo', '乐器'].map((name) => tagged(name))
  // Must finish before sorting, as Chinese characters would otherwise be compared as they are.
  // With the dictionary, 重庆 sorts as "cq", before "dog". Case counts, so "Zoo" precedes both.
  await PinYin.load(tags.map(({ tag }) => tag))
  expect(outline(TagList.sortedByPinYin(tags))).toBe('🌙 Zoo 重庆 dog 🐱猫 银行 乐器')
})

test.each([
  ['🐱 cats', '🐱'],
  ['cats 🐱', ''],
  ['2024', ''],
  ['#1', ''],
  ['1️⃣ first', '1️⃣'],
  ['👩‍👩‍👧 family', '👩‍👩‍👧'],
  ['🚶🏻‍♀️‍➡️ walks', '🚶🏻‍♀️‍➡️'],
  ['\u{1FABE} trees', '\u{1FABE}'],
])('finds the first emoji of %s: %j', (name, emoji) => {
  expect(TagMapper.firstEmoji(tagged(name))).toBe(emoji)
  // Only the emoji is cut off, not the space after it: "🐱 cats" is ordered as " cats". Without a
  // leading emoji the whole name remains.
  expect(TagMapper.orderTag(tagged(name))).toBe(name.slice(emoji.length))
})

test('treats a tag with an empty parent id as a top-level tag', () => {
  // The empty parent id must also survive the way back to a row, not turn into null.
  const row = { ...TagMapper.toData(tagged('a')), parentTagId: '' }
  const tag = DiaryTagDataMapper.toModel(row)
  expect(tag.level).toBe(1)
  expect(TagMapper.toData(tag)).toEqual(row)
})
