/*
 * Checks `S` through its public texts. The current language is shared module state, so each test
 * starts from Chinese and switches to English itself.
 */
import { afterEach, expect, test } from 'vitest'
import { setCurrentLanguage } from './language.ts'
import { S } from './s.ts'

afterEach(() => setCurrentLanguage('zh'))

test('inserts arguments unchanged', () => {
  setCurrentLanguage('en')
  // `$&` would be expanded in a replacement string, and `{0}` by a second pass.
  for (const path of ['/a/$&/b', '/a/{0}/{1}', '']) expect(S.savedToPath(path)).toBe(`Saved to: ${path}`)
  expect(S.timeCapsuleSummary('{1}', '$1')).toBe('Buried on {1}\nOpens on $1')
})

test('inserts arguments in the order of each language', () => {
  // The tag is the first argument in both languages, although English shows the number first.
  expect(S.removeSelectedDiariesFromTagConfirm('旅行/日本', 3)).toBe(
    '确定要从标签“旅行/日本”中移出3篇日记吗？',
  )
  setCurrentLanguage('en')
  expect(S.removeSelectedDiariesFromTagConfirm('Travel', 3)).toBe(
    'Remove 3 selected diar(ies) from tag "Travel"?',
  )
})

test('uses the singular for one', () => {
  setCurrentLanguage('en')
  expect([1, 2].map((left) => S.yearProgress(2026, '99.7', left))).toEqual([
    '2026: 99.7% passed, 1 day left',
    '2026: 99.7% passed, 2 days left',
  ])
})

test('returns texts in the current language', () => {
  expect(S.cancel).toBe('取消')
  setCurrentLanguage('en')
  expect(S.cancel).toBe('Cancel')
})
