import emojiRegex from 'emoji-regex'

export const EmojiHelper = {
  /**
   * Matches one whole emoji. It uses a fixed list instead of the engine's `\p{…}` classes, which differ between versions: a tag
   * must show the same emoji everywhere.
   */
  emojiRegex: new RegExp(emojiRegex().source),
}
