/** Names of a tag and its parents, from the top. A tag below another has two. */
export type TagPath = readonly string[]

/** Returns tags as exported text contains them: "#sea #friends/Wen ". Separators within a name are escaped. */
export const writeTagLine = (tags: readonly TagPath[]): string =>
  tags.map((path) => `#${path.map((name) => name.replace(/[\\/]|(?<= )#/g, '\\$&')).join('/')} `).join('')

export const readTagLine = (line: string): readonly TagPath[] =>
  line
    .trimEnd()
    .split(/(?:^| )#/)
    .slice(1)
    .map((tag) => (tag.match(/(?:\\.|[^/\\]|\\$)+/g) ?? []).map((name) => name.replace(/\\([\\/#])/g, '$1')))
