import { afterEach, expect, test } from 'vitest'
import { setCurrentLanguage } from './language.ts'
import { S } from './s.ts'

afterEach(() => setCurrentLanguage('zh'))

test('an argument comes out as it went in', () => {
  setCurrentLanguage('en')
  for (const path of ['/a/$&/b', '/a/{0}/{1}', '']) expect(S.savedToPath(path)).toBe(`Saved to: ${path}`)
  expect(S.timeCapsuleSummary('{1}', '$1')).toBe('Buried on {1}\nOpens on $1')
})

test('each language puts the arguments where it needs them', () => {
  expect(S.removeSelectedDiariesFromTagConfirm('旅行/日本', 3)).toBe(
    '确定要从标签“旅行/日本”中移出3篇日记吗？',
  )
  setCurrentLanguage('en')
  expect(S.removeSelectedDiariesFromTagConfirm('Travel', 3)).toBe(
    'Remove 3 selected diar(ies) from tag "Travel"?',
  )
})

test('one of something is not many', () => {
  setCurrentLanguage('en')
  expect([1, 2].map((left) => S.yearProgress(2026, '99.7', left))).toEqual([
    '2026: 99.7% passed, 1 day left',
    '2026: 99.7% passed, 2 days left',
  ])
})

test('the language in force decides at the moment of reading', () => {
  expect(S.cancel).toBe('取消')
  setCurrentLanguage('en')
  expect(S.cancel).toBe('Cancel')
})
