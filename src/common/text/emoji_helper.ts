import emojiRegex from 'emoji-regex'

export const EmojiHelper = {
  /**
   * Matches one whole emoji. It goes by a fixed list and not by the engine's own `\p{…}` classes, which differ from
   * one version to the next: a tag must show the same emoji everywhere.
   */
  emojiRegex: new RegExp(emojiRegex().source),
}
