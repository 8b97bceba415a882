import { expect, test } from 'vitest'
import { limitText } from './limit_text.ts'

test('removes what was typed beyond the limit, and counts an emoji as one character', () => {
  const cases: [typed: string, limit: number, left: string][] = [
    ['👨‍👩‍👧|', 1, '👨‍👩‍👧|'],
    ['👨‍👩‍👧a|', 1, '👨‍👩‍👧|'],
    ['🇨🇳🇬🇧|', 1, '🇨🇳|'],
    ['日记本|', 2, '日记|'],
    // If the user types in the middle of a full text field, the end of the old text stays.
    ['axy|bc', 3, 'a|bc'],
    ['|', 1, '|'],
  ]
  for (const [typed, limit, left] of cases) {
    const { value, caret } = limitText({ value: typed.replace('|', ''), caret: typed.indexOf('|') }, limit)
    expect(`${value.slice(0, caret)}|${value.slice(caret)}`, typed).toBe(left)
  }
})
