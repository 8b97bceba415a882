/*
 * Combines small generators into random lists of Quill operations. A body gets up to 14 pieces,
 * each a text, some line breaks or an embed with random formats, and then one more line break, so
 * that it ends as a Quill document must. Malformed values are mixed in with ordinary ones.
 */
import fc from 'fast-check'
import type { Op } from 'quill-delta'

type Values = Readonly<Record<string, unknown>>

/**
 * The lone surrogate has to be listed, because the "binary" unit only makes whole code points.
 * That unit can also produce line breaks inside a text.
 */
const text = fc.oneof(
  fc.string({ minLength: 1, maxLength: 12 }),
  fc.string({ unit: 'binary', minLength: 1, maxLength: 8 }),
  fc.constantFrom(
    '你好',
    '😀',
    '  two  blanks ',
    '\t',
    '\u00a0',
    '\ufeff',
    '\r',
    '\r\n',
    '\u2028',
    'a\u0000b',
    '\ud800',
    '1. ',
  ),
)
/**
 * "#a112233" lacks a leading zero: `parseBodyColour` reads it as 0x0a112233, with alpha 0x0a.
 * "red" isn't hexadecimal and gives undefined.
 */
const colour = fc.constantFrom('#ff0000', '#80ff0000', '#a112233', '#0f123456', 'red')
/**
 * "toString" is also inherited by plain objects, so a careless lookup by name finds a function.
 * JavaScript lists an integer-like key such as "1" before other keys.
 */
const names = [
  'line-height',
  'direction',
  'code',
  'font',
  'keep',
  'card',
  'text',
  'style',
  '1',
  '__x',
  'toString',
]
const unknown = fc.dictionary(fc.constantFrom(...names), fc.jsonValue({ maxDepth: 2 }), { maxKeys: 2 })
const words = fc.record(
  {
    bold: fc.constant(true),
    italic: fc.constant(true),
    underline: fc.constant(true),
    strike: fc.constant(true),
    color: colour,
    background: colour,
    size: fc.constantFrom<unknown>(18, 24.5, 'large', null),
    link: fc.constantFrom('https://a.example/?q=1', 'javascript:alert(1)', 'a b'),
  },
  { requiredKeys: [] },
)
const lines = fc.record(
  {
    header: fc.constantFrom<unknown>(1, 2, 3, 9, null),
    list: fc.constantFrom('ordered', 'bullet', 'unchecked', 'checked', 'x'),
    blockquote: fc.boolean(),
    align: fc.constantFrom('left', 'center', 'right', 'justify'),
    indent: fc.constantFrom(1, 2, 5, 12),
  },
  { requiredKeys: [] },
)
/**
 * The dictionary can give an embed two keys, so its kind may be ambiguous, or a known kind with a
 * value of the wrong type.
 */
const embed = fc.oneof(
  fc.constantFrom<Record<string, unknown>>(
    { image: 'a.jpg' },
    { image: 5 },
    { divider: '💗' },
    { 'super-link': '{"url":"https://a.example","type":null}' },
    { 'media-group': '{"mediaKeys":["p1","p2"],"mediaType":"image"}' },
    { 'media-group': 'broken' },
  ),
  fc.dictionary(fc.constantFrom('video', 'card', 'image', 'text'), fc.jsonValue({ maxDepth: 2 }), {
    minKeys: 1,
    maxKeys: 2,
  }),
)

/** Generates random formats for test documents: usually formats that fit the content, sometimes any others. */
const formats = (own: fc.Arbitrary<Values>) =>
  fc.oneof(
    { weight: 2, arbitrary: fc.constant({}) },
    { weight: 2, arbitrary: own },
    {
      weight: 1,
      arbitrary: fc.tuple(words, lines, unknown).map((all) => Object.assign({}, ...all) as Values),
    },
  )
/**
 * Empty formats leave out `attributes` altogether, so `{}` gives `{ insert: 'a' }` rather than a
 * member with an empty object.
 */
const operation = (insert: fc.Arbitrary<string | Record<string, unknown>>, own: fc.Arbitrary<Values>) =>
  fc
    .tuple(insert, formats(own))
    .map(
      ([insert, attributes]): Op => ({ insert, ...(Object.keys(attributes).length > 0 && { attributes }) }),
    )

/** Generates random bodies of entries for tests, as any app version may have stored them. */
export const arbitraryBody: fc.Arbitrary<Op[]> = fc
  .tuple(
    fc.array(
      fc.oneof(
        operation(text, words),
        operation(fc.constantFrom('\n', '\n\n', 'x\ny\n'), lines),
        operation(embed, words),
      ),
      { maxLength: 14 },
    ),
    operation(fc.constant('\n'), lines),
  )
  .map(([pieces, last]) => [...pieces, last])
