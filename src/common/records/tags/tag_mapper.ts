import type { DiaryTagData } from '#common/tables/tag_table.ts'
import { EmojiHelper } from '#common/text/emoji_regex.ts'
import type { Instant } from '#common/time/instant.ts'
import { Tag } from './tag.ts'

/** Emoji that the general pattern for emoji doesn't match, or doesn't match completely. */
const longerEmojis = ['\u{1F6B6}\u{1F3FB}\u200D\u2640\uFE0F\u200D\u27A1\uFE0F', '\u{1FABE}']

export const DiaryTagDataMapper = {
  toModel: ({ id, tag, parentTagId, pinPosition, deleted, archived, createTime, updateTime }: DiaryTagData) =>
    Tag.of({
      id,
      tag,
      parentId: parentTagId,
      level: parentTagId ? 2 : 1,
      pinPosition,
      position: createTime,
      archived,
      deleted,
      createTime,
      updateTime,
    }),
}

export const TagMapper = {
  toData: ({
    id,
    tag,
    parentId,
    pinPosition,
    deleted,
    archived,
    createTime,
    updateTime,
  }: Tag): DiaryTagData => ({
    id,
    tag,
    parentTagId: parentId,
    pinPosition,
    deleted,
    archived,
    createTime,
    updateTime,
    color: 0,
    deletedTime: 0 as Instant,
    latestUsedTime: 0 as Instant,
  }),

  /** Returns the full name of a tag: "parent/child" if it has a parent, or else only its own name. */
  fullTag: ({ tag, parent }: Tag): string => (parent === null ? tag : `${parent}/${tag}`),

  hasParent: ({ id, parentId }: Tag): boolean => parentId !== null && parentId !== id,

  hasChildren: ({ children }: Tag): boolean => children.length > 0,

  isPinned: ({ pinPosition }: Tag): boolean => pinPosition >= 1,

  /** Returns the emoji at the start of a tag's name, or an empty string. */
  firstEmoji({ tag }: Tag): string {
    const longer = longerEmojis.find((emoji) => tag.startsWith(emoji))
    if (longer) return longer
    const found = EmojiHelper.emojiRegex.exec(tag)
    return found?.index === 0 ? found[0] : ''
  },

  /** Returns the text by which a tag is sorted: its name without an emoji at the start. */
  orderTag: (tag: Tag): string => tag.tag.slice(TagMapper.firstEmoji(tag).length),
}
