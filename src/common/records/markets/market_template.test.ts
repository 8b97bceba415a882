/*
 * Checks that `MarketTemplate.fromJson` turns complete, mistyped, missing and malformed values
 * into a usable template.
 */
import { expect, test } from 'vitest'
import { MarketTemplate } from './market_template.ts'

const body = '[{"insert":"Dear me,\\n"}]'

// Content that is no valid document becomes the text of a single insert with a line break added,
// so `[1,{}]` is kept literally. A status that is not a whole number, such as "soon", becomes 0.
test.each([
  ['all values', { uid: 'a', content: body, status: 1 }, { uid: 'a', content: body, status: 1 }],
  ['numbers instead of texts', { uid: 12, name: 3.5, status: '2' }, { uid: '12', name: '3.5', status: 2 }],
  ['no values', {}, { uid: '', name: '', author: '', content: '', status: 0, createdAt: '' }],
  ['a truncated document', { content: '[{"insert":' }, { content: '[{"insert":"[{\\"insert\\":\\n"}]' }],
  ['a list that is no document', { content: '[1,{}]' }, { content: '[{"insert":"[1,{}]\\n"}]' }],
  ['an unknown status', { status: 'soon', uid: null }, { status: 0, uid: '' }],
])('reads a template from a response with %s', (_, response, template) => {
  // `toMatchObject` ignores members that a case does not list, such as `email`.
  expect(MarketTemplate.fromJson(response)).toMatchObject(template)
})
