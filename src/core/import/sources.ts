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
  /** Name of the source in the log. */
  readonly name: () => string
  /** Added to the name in the first line of the log. */
  readonly kind?: string
  /** The only type of file that the source accepts. Any other file is refused before the import starts. */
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
