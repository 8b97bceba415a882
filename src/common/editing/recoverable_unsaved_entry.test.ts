import { expect, test } from 'vitest'
import { RecoverableUnsavedEntry } from './recoverable_unsaved_entry.ts'

test('keeps the stored format of an unsaved entry, so that other app versions can save it', () => {
  const stored =
    '{"diary":{},"hasBegunHere":true,"stored":null,"unanswered":null,"waiting":["a"],"named":["b"],"meant":["c"]}'
  const entry = RecoverableUnsavedEntry.fromString(stored)
  expect(entry).toMatchObject({
    wasNew: true,
    uncopiedKeys: ['a'],
    keysEverInText: ['b'],
    keysNotYetInText: ['c'],
  })
  expect(RecoverableUnsavedEntry.toJsonText(entry)).toBe(stored)
})
