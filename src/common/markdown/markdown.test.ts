/*
 * Pins the conversion between Quill deltas and Markdown in both directions. Tables fix the exact
 * text that the writer returns and the exact ops that the reader returns, and a property test
 * sends random deltas through both. Two more tests feed the reader huge runs of marks, which it
 * must keep as plain text or finish within a time limit.
 */
import fc from 'fast-check'
import Delta, { type Op } from 'quill-delta'
import { expect, test } from 'vitest'
import { deltaToMd } from './delta_to_md.ts'
import { markdownToQuillDelta } from './markdown_to_quill_delta.ts'

const write = (ops: readonly Op[]) => deltaToMd(JSON.stringify(ops), (key) => `<img src="./media/${key}" />`)
/**
 * Quill keeps a list's format on the line break that ends the item, so the item's text goes into
 * the op before this one. Without `indent`, the key is absent and not undefined.
 */
const list = (list: string, indent?: number): Op => ({
  insert: '\n',
  attributes: { list, ...(indent && { indent }) },
})

// Blanks count in the expected texts: `Sea.` is followed by two spaces, which Markdown reads as a
// line break, indent 1 becomes four spaces, and an empty list item is written as a non-breaking
// space.
test.each<[string, Op[], string]>([
  [
    'paragraphs, lines and empty lines',
    [{ insert: 'Sea.\nWind.\n\n\nHome.\n' }],
    'Sea.  \nWind.\n\n\nHome.\n',
  ],
  [
    'headings, lists and tasks',
    [
      { insert: 'Trip' },
      { insert: '\n', attributes: { header: 2 } },
      { insert: 'milk' },
      list('unchecked'),
      { insert: 'bread' },
      list('checked'),
      { insert: 'rye' },
      list('ordered', 1),
      { insert: 'white' },
      list('ordered', 1),
      { insert: 'Then home.\n' },
    ],
    '## Trip\n\n- [ ] milk\n- [x] bread\n    1. rye\n    2. white\n\nThen home.\n',
  ],
  [
    'formats without the spaces and punctuation around them, also in Chinese',
    [
      { insert: '我很' },
      { insert: '开心，', attributes: { bold: true } },
      { insert: '真的' },
      { insert: ' very ', attributes: { italic: true } },
      { insert: 'so', attributes: { link: 'https://a.example/b c' } },
      { insert: '\n' },
    ],
    '我很**开心**，真的 _very_ [so](https://a.example/b%20c)\n',
  ],
  [
    'escapes only for characters that would be markup',
    [{ insert: '5 * 3 = 15, a_b, ~好~ & <3 [x]\n\n1990. The *year*\n\n# 1\n' }],
    '5 * 3 = 15, a_b, ~好~ & <3 [x]\n\n1990\\. The \\*year\\*\n\n\\# 1\n',
  ],
  [
    'text that other programs would hide',
    [
      { insert: 'Dear <name>\n[May]: sun\nWhy C #' },
      { insert: '\n', attributes: { header: 1 } },
      { insert: 'milk' },
      list('bullet'),
      list('bullet', 1),
      list('unchecked'),
    ],
    'Dear \\<name\\>  \n\\[May\\]: sun\n\n# Why C \\#\n\n- milk\n    - \u00a0\n- [ ] \u00a0\n',
  ],
  [
    'all embeds, without unknown ones',
    [
      { insert: 'a\n' },
      { insert: { 'media-group': '{"mediaKeys":["1.jpg","2.jpg"],"mediaType":"image"}' } },
      { insert: '\n' },
      { insert: { divider: '💗' } },
      { insert: '\n' },
      { insert: { 'super-link': '{"url":"https://a.example","title":"A [b]"}' } },
      { insert: '\n' },
      {
        insert: {
          'super-link': '{"url":"https://b.example","type":"music","title":"Rain","description":"Wen"}',
        },
      },
      { insert: '\n' },
      { insert: { hologram: 1 } },
      { insert: '\nb\n' },
    ],
    'a\n\n<img src="./media/1.jpg" />\n\n<img src="./media/2.jpg" />\n\n- - -\n\n[A [b]](https://a.example)  \n[Rain](https://b.example) – Wen  \nb\n',
  ],
])('writes Markdown: %s', (_, ops, markdown) => {
  expect(write(ops)).toBe(markdown)
})

test('reads text and formats that it has written without loss', () => {
  // Random characters rarely form markup, so fixed pieces that look like marks, entities or
  // indentation are mixed in.
  const words = fc.oneof(
    fc.string({ minLength: 1, maxLength: 12 }),
    fc.constantFrom(
      '你好',
      '真的，',
      '😀',
      '    今天',
      'a_b_c',
      '**',
      '- x',
      '1. ',
      '---',
      '~~哈~~',
      '[a]: b',
      '&amp;',
      '`',
      '> q',
    ),
  )
  // No key is required, so pieces get different combinations of formats, or none.
  const formats = fc.record(
    {
      bold: fc.constant(true),
      italic: fc.constant(true),
      strike: fc.constant(true),
      link: fc.constant('https://a.example'),
    },
    { requiredKeys: [] },
  )
  const line = fc.oneof(
    fc.constant({}),
    fc.constantFrom<Record<string, unknown>>(
      { header: 1 },
      { list: 'bullet' },
      { list: 'ordered' },
      { list: 'checked' },
      { blockquote: true },
    ),
  )
  const body = fc.array(fc.tuple(fc.array(fc.tuple(words, formats), { maxLength: 4 }), line), {
    minLength: 1,
    maxLength: 6,
  })
  // Reduces a delta to the joined text and line format of each line. Non-breaking spaces equal
  // normal ones here, and outer spaces, the format of a blank line and blank lines at both ends
  // don't count. Blank lines in between do.
  const trimmedLines = (delta: Delta) => {
    const lines: [string, unknown][] = []
    delta.eachLine((line, format) => {
      const text = line.ops
        .map(({ insert }) => insert)
        .join('')
        .replaceAll('\u00a0', ' ')
      lines.push([text.trim(), text.trim() === '' ? {} : format])
    })
    while (lines.at(-1)?.[0] === '') lines.pop()
    while (lines[0]?.[0] === '') lines.shift()
    return lines
  }
  fc.assert(
    fc.property(body, (lines) => {
      const delta = new Delta()
      for (const [pieces, format] of lines) {
        for (const [insert, attributes] of pieces) delta.insert(insert, attributes)
        delta.insert('\n', format)
      }
      expect(trimmedLines(markdownToQuillDelta(write(delta.ops)))).toEqual(trimmedLines(delta))
    }),
    { numRuns: 150 },
  )
})

test('keeps a text with too many markers as plain text', () => {
  // These 300,000 characters are below the reader's length limit of 2,000,000, but their 100,000
  // asterisks exceed its limit of 20,000 marks. It therefore skips the parser and returns the text
  // as one op with a line break added.
  const manyMarkers = '*a '.repeat(1e5)
  expect(markdownToQuillDelta(manyMarkers).ops).toEqual([{ insert: `${manyMarkers}\n` }])
})

// The local picture that is left out has an empty row on each side. The reader takes the longest
// run, 1, and not the sum. In the code block, the breaks after `let a` and after the empty line
// have equal attributes, so Delta merges them.
test.each<[string, string, Op[]]>([
  ['Windows line ends', 'a\r\nb\r\n\r\nc\r\n', [{ insert: 'a\nb\n\nc\n' }]],
  ['indented paragraphs', '    今天\n    明天', [{ insert: '    今天\n    明天\n' }]],
  ['an empty text', '\n', [{ insert: '\n' }]],
  [
    'pictures from the web, but no local files',
    'x ![](https://a.example/1.jpg)\n\n![](../db.sqlite)\n\ny',
    [{ insert: 'x \n' }, { insert: { image: 'https://a.example/1.jpg' } }, { insert: '\ny\n' }],
  ],
  ['a horizontal rule', 'a\n\n***\n', [{ insert: 'a\n' }, { insert: { divider: 'hr' } }, { insert: '\n' }]],
  [
    'a code block',
    '```js\nlet a\n\nb\n```\nc',
    [
      { insert: 'let a' },
      { insert: '\n\n', attributes: { 'code-block': 'js' } },
      { insert: 'b' },
      { insert: '\n', attributes: { 'code-block': 'js' } },
      { insert: 'c\n' },
    ],
  ],
])('reads Markdown of other programs: %s', (_, markdown, ops) => {
  expect(markdownToQuillDelta(markdown).ops).toEqual(ops)
})

test('parses malicious texts quickly', () => {
  // CPU time leaves out the time that other processes take. Each trap is repeated to about 50,000
  // characters, for example `> ` 25,000 times, of which the reader keeps 30 levels.
  const start = process.cpuUsage()
  for (const trap of ['> ', '- > ', '1. ', '[', '*a ', 'a\n=\n'])
    markdownToQuillDelta(trap.repeat(50_000 / trap.length))
  // The usage is in microseconds, so all traps together get ten seconds.
  expect(process.cpuUsage(start).user / 1000).toBeLessThan(10_000)
})
