import type { ImportSource } from '#common/jobs/import_job.ts'
import { S } from '#common/texts/s.ts'
import type { ImportRun } from './import_run.ts'
import { importFromCardDiary } from './sources/card_diary.ts'
import { importFromDayOne } from './sources/day_one.ts'
import { importFromKehua } from './sources/kehua.ts'
import { importFromLvrenriji } from './sources/lvrenriji.ts'
import { importFromMarkdownTxtFile, importFromMarkdownZip } from './sources/markdown.ts'
import { importFromNian } from './sources/nian.ts'
import { importFromOneDiary } from './sources/one_diary.ts'
import { importFromXinGuangCsv } from './sources/xin_guang.ts'

interface Source {
  /** Name of the other app in the import log. */
  readonly name: () => string
  /** Text after the name of the other app in the first line of the import log. */
  readonly kind?: string
  /**
   * File extension that an import from this app requires, and the message for any other file, which is refused before the
   * import starts.
   */
  readonly file?: { readonly ending: string; readonly refusal: () => string }
  readonly read: (run: ImportRun) => Promise<void>
  /** Returns the message for the user when everything was imported. */
  readonly successMessage: (count: number) => string
}

const diaries = (count: number) => S.importCompletedDiaries(count)

export const sources: Readonly<Record<ImportSource, Source>> = {
  dayOne: { name: () => 'Day One', read: importFromDayOne, successMessage: diaries },
  oneDiary: { name: () => S.sourceOneDiary, read: importFromOneDiary, successMessage: diaries },
  nian: { name: () => 'nian', read: importFromNian, successMessage: diaries },
  lvrenDiary: {
    name: () => S.sourceLvrenDiary,
    file: { ending: '.json', refusal: () => S.selectJsonFile },
    read: importFromLvrenriji,
    successMessage: () => S.importCompleted,
  },
  cardDiary: { name: () => S.sourceCardDiary, read: importFromCardDiary, successMessage: diaries },
  kehua: {
    name: () => S.sourceKehua,
    read: importFromKehua,
    successMessage: (count) => S.importCompletedEntries(count),
  },
  xinGuang: {
    name: () => S.sourceXinGuang,
    kind: ' CSV',
    file: { ending: '.csv', refusal: () => S.selectCsvFile },
    read: importFromXinGuangCsv,
    successMessage: diaries,
  },
  markdownFile: { name: () => 'Markdown', read: importFromMarkdownTxtFile, successMessage: diaries },
  markdownArchive: { name: () => 'Markdown', read: importFromMarkdownZip, successMessage: diaries },
}
