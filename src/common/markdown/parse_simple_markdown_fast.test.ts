/*
 * Uses the full Markdown parser as the reference for the fast one: whenever the fast parser
 * accepts random rows, both must return the same lines. Texts that it declines with undefined are
 * skipped.
 */
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { type MarkdownLine, parseMarkdownLines } from './parse_markdown_lines.ts'
import { parseSimpleMarkdownFast } from './parse_simple_markdown_fast.ts'

const oddRows = `

    今天
https://a.example/x
www.a.example
1990
-a
+1
1.5 km
a\x20\x20
a\\
# Trip
## Trip 2\x20
#### a \\# b
#tag
# a #
 # a
1990\\. Then
\\- a
\\# a
& <3 [x]
![](a://1)
![sea](https://a.example/1.jpg)
![](b)
![](a://1) x
a &amp; b
哈~~~
~~~
===`.split('\n')

test('reads plain lines exactly as the Markdown parser does', () => {
  const rows = fc.oneof(
    fc.string({ unit: fc.constantFrom(...'ab 1.)=\t:/!|"@$%^(){}，。😀　,;?~&<>[]#\\-+'), maxLength: 8 }),
    fc.constantFrom(...oddRows),
  )
  // The address `b` stands for an image that isn't found, which both parsers must leave out.
  const findPicture = (address: string) => (address === 'b' ? undefined : address)
  let read = 0
  fc.assert(
    fc.property(fc.array(rows, { maxLength: 8 }), (rows) => {
      const plain = parseSimpleMarkdownFast(rows, findPicture)
      if (!plain) return
      read++
      const text = rows.join('\n')
      expect(plain).toEqual(parseMarkdownLines(text, rows, findPicture).map(withWholeText))
    }),
    { numRuns: 3000 },
  )
  // Without this minimum, the property would also pass if the fast parser declined every text.
  expect(read).toBeGreaterThan(300)
})

/**
 * The full parser may split a line's text into several segments, while the fast one returns a
 * single segment.
 */
const withWholeText = (line: MarkdownLine) => {
  const [first, ...others] = line.segments
  if (others.length === 0 || typeof first?.insert !== 'string') return line
  return { ...line, segments: [{ ...first, insert: line.segments.map(({ insert }) => insert).join('') }] }
}
