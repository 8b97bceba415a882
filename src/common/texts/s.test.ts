import { afterEach, expect, test } from 'vitest'
import { setCurrentLanguage } from './language.ts'
import { S } from './s.ts'

afterEach(() => setCurrentLanguage('zh'))

test('an argument comes out as it went in', () => {
  setCurrentLanguage('en')
  for (const path of ['/a/$&/b', '/a/{0}/{1}', '']) expect(S.savedToPath(path)).toBe(`Saved to: ${path}`)
})

test('the language in force decides at the moment of reading', () => {
  expect(S.cancel).toBe('取消')
  setCurrentLanguage('en')
  expect(S.cancel).toBe('Cancel')
})
