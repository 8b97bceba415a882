/*
 * Checks how release notes are parsed and written out as text, in both languages.
 */
import { afterEach, expect, test } from 'vitest'
import { setCurrentLanguage } from '#common/texts/language.ts'
import { chineseUpdateLogs, enLogs, UpdateLog } from './update_log.ts'

// The language is global state and would otherwise leak into the next test.
afterEach(() => setCurrentLanguage('zh'))

test('copies a release as a text with one line for each change', () => {
  setCurrentLanguage('en')
  const release = enLogs.find(({ version }) => version === 'Version 1.0.0')
  expect(release && UpdateLog.versionCopy(release)).toBe(`Version 1.0.0
·🐣 New: Custom theme
·🐣 New: Share and import template
·🐣 New: Change app launcher icon
·🦋 Optimize: Color picker
·🐞 Fix: Known bugs
`)
})

test('lists the changes of every release, the newest first', () => {
  expect([chineseUpdateLogs.length, enLogs.length]).toEqual([88, 24])
  for (const list of [chineseUpdateLogs, enLogs]) {
    const days = list.map(({ date }) => new Date(date).getTime())
    // Compares with a sorted copy; releases of the same day may follow each other.
    expect(days).toEqual(days.toSorted((a, b) => b - a))
    // The pattern needs at least one line, so a release without a recognised change fails.
    for (const log of list) expect(UpdateLog.getVersionDetail(log)).toMatch(/^(·\S+ ?\S*: .+\n)+$/)
  }
})
