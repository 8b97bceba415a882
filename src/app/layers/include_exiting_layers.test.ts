/*
 * Checks the merge by hand-made lists, with one letter for each layer.
 */
import { expect, test } from 'vitest'
import { includeExitingLayers } from './include_exiting_layers.ts'

test('a closed layer stays at its position, below layers that opened later', () => {
  // For drawn `abc` and open `ae`, b goes in after a, then c after b: `abce`.
  const cases: [drawn: string, open: string, next: string][] = [
    ['a', 'ab', 'ab'],
    ['ab', 'a', 'ab'],
    ['ab', 'ac', 'abc'],
    ['abcd', 'ad', 'abcd'],
    ['abc', 'ae', 'abce'],
  ]
  for (const [drawn, open, next] of cases)
    expect(includeExitingLayers([...drawn], [...open])).toEqual([...next])
})

test('an unchanged list is the same list', () => {
  const drawn = ['a', 'b']
  expect(includeExitingLayers(drawn, ['a'])).toBe(drawn)
})
