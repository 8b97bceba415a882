/*
 * Checks that unreadable themes are skipped without hiding the others, and that a deleted theme
 * returns when it is added again.
 */
import { expect, test } from 'vitest'
import { diaryTheme } from '#common/tables/theme_table.ts'
import { testDiary } from '#core/db/test_diary.ts'

test('leaves out only the themes that can’t be read', async () => {
  const db = await testDiary()
  const { getThemes, addTheme, deleteThemeByName, randomTheme } = db.diaryThemeDao
  const known = getThemes()
  const [first] = db.rows(diaryTheme)
  if (!first) throw new Error('A new diary has themes')

  for (const [id, theme] of [
    ['broken', '{"name":'],
    ['foreign', '[]'],
    ['night', first.theme],
  ] as const) {
    // Position -1 sorts the added themes first, so 'night' has to lead the list.
    addTheme({ ...first, id, theme, position: -1, dark: true })
  }
  expect(getThemes().map(({ themeId }) => themeId)).toEqual(['night', ...known.map(({ themeId }) => themeId)])
  expect(randomTheme(true)?.themeId).toBe('night')

  expect(deleteThemeByName('night')).toBe(1)
  // Null also shows that a new diary has no dark theme, so 'night' was the only candidate above.
  expect(randomTheme(true)).toBeNull()
  addTheme({ ...first, id: 'night', dark: true })
  expect(randomTheme(true)?.themeId).toBe('night')
})
