/*
 * Creates a diary in each of the two languages and checks the rows it starts with. Language and
 * clock are shared state: they are set before the database is opened, because opening it fills the
 * tables, and they are reset after each test. Bodies are compared by their joined text, not by
 * their exact operations.
 */
import { join } from 'node:path'
import { afterEach, expect, test } from 'vitest'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryTemplate } from '#common/tables/template_table.ts'
import { diaryTheme } from '#common/tables/theme_table.ts'
import { type Language, setCurrentLanguage } from '#common/texts/language.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { testFolder } from '#core/files/test_folder.ts'

afterEach(() => {
  setCurrentLanguage('zh')
  setClockOffset(0)
})

test.each<Language>(['en', 'zh'])(
  'creates a new diary (%s) with entries, themes and templates',
  async (language) => {
    setCurrentLanguage(language)
    // In UTC this is still 16:30 on 29 February. The expected 1 March thus tells a day taken at
    // +08:00 from one taken in UTC.
    startClockAt('2024-03-01T00:30:00+08:00')
    const db = AppDb.open(join(await testFolder(), 'db.sqlite'))

    const entries = db.rows(diaryPiece)
    expect(entries.map(({ id }) => id)).toEqual(['calvorin_diary_1', 'calvorin_diary_2', 'calvorin_diary_3'])
    const newest = entries[0]?.time ?? 0
    expect(entries.map(({ time }) => newest - time)).toEqual([0, 1000, 2000])
    expect(new Set(entries.map(({ date }) => date))).toEqual(new Set([CalendarDay.of(2024, 3, 1)]))

    const themes = db.rows(diaryTheme, 'ORDER BY position')
    expect(themes.map(({ id }) => id).join()).toBe(
      'New Year,Irresistible Pink,Brown and Yellow,Unsetting Moonlight,Dusk Orchard,Blue,zzZ~,Flaming Red,Snow',
    )
    expect(themes[0]?.position).toBe(1)
    // Dusk Orchard, the fifth theme, shows whether the colour columns line up. One column further
    // left, the values would be 0xfffdecc1 and 0xff000000.
    expect(JSON.parse(themes[4]?.theme ?? '')).toMatchObject({
      calvorinContainer: 0x4d98a49e,
      onEditText: 0xff51515e,
    })

    const templates = db.rows(diaryTemplate)
    expect(templates.map(({ id }) => id)).toContain('template_Reading notes')
    expect(templates).toHaveLength(6)
    const names = [
      ...templates.map(({ title }) => title),
      ...themes.map(({ theme }) => JSON.parse(theme).name),
    ]
    // The title "zzZ~" is the same in both languages and has no Chinese character, so it would
    // fail the Chinese run.
    for (const name of names.filter((name) => name !== 'zzZ~'))
      expect(/\p{Script=Han}/u.test(name), name).toBe(language === 'zh')
    // Any change on another device must have a later time than the built-in entries, themes and templates.
    const oldest = [...entries, ...themes, ...templates].map(({ updateTime }) => updateTime)
    // The maximum is compared because the second and third entry are one and two seconds older
    // than this moment.
    expect(Math.max(...oldest)).toBe(new Date(1990, 0, 1).getTime())

    for (const body of [...entries.map(({ event }) => event), ...templates.map(({ template }) => template)]) {
      const words = JSON.parse(body)
        .map(({ insert }: { insert: string }) => insert)
        .join('')
      expect(words).toMatch(/\n$/)
      if (language === 'en') expect(words).not.toMatch(/\p{Script=Han}/u)
      else expect(words).toMatch(/\p{Script=Han}/u)
    }
    db.close()
  },
)
