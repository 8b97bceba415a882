type Attributes = Readonly<Record<string, string | number | boolean>>

interface Operation {
  readonly insert: unknown
  readonly attributes?: Attributes
}

/**
 * What a line of a sample text can begin with, such as `# ` for a heading, and the attributes with which the editor stores it.
 */
const lineStarts: readonly (readonly [start: string, attributes: Attributes])[] = [
  ['# ', { header: 1 }],
  ['> ', { blockquote: true }],
  ['- ', { list: 'bullet' }],
  ['[x] ', { list: 'checked' }],
  ['[ ] ', { list: 'unchecked' }],
]

/**
 * Returns the body of an entry as the editor would store it for a text. `SampleEntry.text` describes the syntax. `keysOf`
 * returns the media keys of a group's photos.
 */
export function sampleBody(text: string, keysOf: (group: readonly string[]) => readonly string[]): string {
  const operations = text.split('\n').flatMap((line): Operation[] => {
    const group = /^\{(.+)\}$/.exec(line)?.[1]?.split(' ')
    if (group) {
      const layoutTemplate = group.length === 3 ? 'c3_l1r2' : 'c1_full'
      const data = { mediaKeys: keysOf(group), mediaType: 'image', layoutTemplate, mediaStyles: {} }
      return [{ insert: { 'media-group': JSON.stringify(data) } }, { insert: '\n' }]
    }
    const [start = '', attributes] = lineStarts.find(([start]) => line.startsWith(start)) ?? []
    const pieces = line.slice(start.length).split('**')
    return [
      ...pieces.map((insert, index) => (index % 2 ? { insert, attributes: { bold: true } } : { insert })),
      { insert: '\n', ...(attributes && { attributes }) },
    ]
  })
  return JSON.stringify(operations.reduce(mergeOperation, []))
}

/** Adds an operation to a body. Like the editor, joins neighbouring texts without a format to one. */
function mergeOperation(body: readonly Operation[], next: Operation): readonly Operation[] {
  const last = body.at(-1)
  if (next.insert === '') return body
  const isSame =
    typeof last?.insert === 'string' &&
    typeof next.insert === 'string' &&
    !last.attributes &&
    !next.attributes
  return isSame ? [...body.slice(0, -1), { insert: `${last.insert}${next.insert}` }] : [...body, next]
}
