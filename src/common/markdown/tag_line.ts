/** The names of a tag from the top: one that lies below another has two. */
export type TagPath = readonly string[]

/** Tags as they stand in an exported text: "#sea #friends/Wen ". Signs that part them are escaped within a name. */
export const tagLine = (tags: readonly TagPath[]): string =>
  tags.map((way) => `#${way.map((name) => name.replace(/[\\/]|(?<= )#/g, '\\$&')).join('/')} `).join('')

export const readTagLine = (line: string): readonly TagPath[] =>
  line
    .trimEnd()
    .split(/(?:^| )#/)
    .slice(1)
    .map((tag) => (tag.match(/(?:\\.|[^/\\]|\\$)+/g) ?? []).map((name) => name.replace(/\\([\\/#])/g, '$1')))
