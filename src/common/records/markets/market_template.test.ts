import { expect, test } from 'vitest'
import { MarketTemplate } from './market_template.ts'

const body = '[{"insert":"Dear me,\\n"}]'

test.each([
  ['all that it should', { uid: 'a', content: body, status: 1 }, { uid: 'a', content: body, status: 1 }],
  ['numbers for texts', { uid: 12, name: 3.5, status: '2' }, { uid: '12', name: '3.5', status: 2 }],
  ['nothing at all', {}, { uid: '', name: '', author: '', content: '', status: 0, createdAt: '' }],
  ['half a document', { content: '[{"insert":' }, { content: '[{"insert":"[{\\"insert\\":\\n"}]' }],
  ['a list of other things', { content: '[1,{}]' }, { content: '[{"insert":"[1,{}]\\n"}]' }],
  ['no status that one knows', { status: 'soon', uid: null }, { status: 0, uid: '' }],
])('a template of which the server says %s is whole', (_, said, whole) => {
  expect(MarketTemplate.fromJson(said)).toMatchObject(whole)
})
