/** Names that lead to a tag, from the top. A tag below another one has two: that of its parent and its own. */
export type TagPath = readonly string[]

/** Returns an entry's tags as a line of exported text, such as "#sea #friends/Wen ". A "/" or "#" within a name is escaped. */
export const writeTagLine = (tags: readonly TagPath[]): string =>
  tags.map((path) => `#${path.map((name) => name.replace(/[\\/]|(?<= )#/g, '\\$&')).join('/')} `).join('')

export const readTagLine = (line: string): readonly TagPath[] =>
  line
    .trimEnd()
    .split(/(?:^| )#/)
    .slice(1)
    .map((tag) => (tag.match(/(?:\\.|[^/\\]|\\$)+/g) ?? []).map((name) => name.replace(/\\([\\/#])/g, '$1')))
