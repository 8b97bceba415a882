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
  /** As the log calls it. */
  readonly name: () => string
  /** What the log adds to it at the start. */
  readonly kind?: string
  /** Its only kind of file. Another one is refused before a run begins. */
  readonly file?: { readonly ending: string; readonly refusal: () => string }
  readonly read: (run: ImportRun) => Promise<void>
  /** What the person hears when everything came in. */
  readonly words: (count: number) => string
}

const diaries = (count: number) => S.importCompletedDiaries(count)

export const sources: Readonly<Record<ImportSource, Source>> = {
  dayOne: { name: () => 'Day One', read: importFromDayOne, words: diaries },
  oneDiary: { name: () => S.sourceOneDiary, read: importFromOneDiary, words: diaries },
  nian: { name: () => 'nian', read: importFromNian, words: diaries },
  lvrenDiary: {
    name: () => S.sourceLvrenDiary,
    file: { ending: '.json', refusal: () => S.selectJsonFile },
    read: importFromLvrenriji,
    words: () => S.importCompleted,
  },
  cardDiary: { name: () => S.sourceCardDiary, read: importFromCardDiary, words: diaries },
  kehua: {
    name: () => S.sourceKehua,
    read: importFromKehua,
    words: (count) => S.importCompletedEntries(count),
  },
  xinGuang: {
    name: () => S.sourceXinGuang,
    kind: ' CSV',
    file: { ending: '.csv', refusal: () => S.selectCsvFile },
    read: importFromXinGuangCsv,
    words: diaries,
  },
  markdownFile: { name: () => 'Markdown', read: importFromMarkdownTxtFile, words: diaries },
  markdownArchive: { name: () => 'Markdown', read: importFromMarkdownZip, words: diaries },
}
