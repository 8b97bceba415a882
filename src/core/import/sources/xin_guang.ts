import { parse } from 'csv-parse/sync'
import { S } from '#common/texts/s.ts'
import { parseDateTime } from '#common/time/parse_date_time.ts'
import { readPickedText } from '#core/import/archive/archived_file.ts'
import { deterministicIdAt } from '#core/import/deterministic_id.ts'
import { ImportRefused } from '#core/import/import_refused.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry } from '#core/import/imported_entry.ts'
import { plainTextToBody, toUnixLineBreaks } from './imported_body.ts'

interface Row {
  readonly recordDate: string
  readonly content: string
  readonly bulletId: string
}

const header = ['record_date', 'date', 'content', 'bullet_id']
const delimiters = [',', ';', '\t', '|']

export async function importFromXinGuangCsv(run: ImportRun): Promise<void> {
  const rows = parseXinGuangCsv(await readPickedText(run.path), (error) =>
    run.logSkipped(S.logQuotationOpen, error),
  )
  if (!rows) throw new ImportRefused(S.invalidXinGuangCsvFile)
  const entries = rows.flatMap(({ recordDate, content, bulletId }, index): ImportedEntry[] => {
    const time = parseDateTime(recordDate)
    if (time === null) {
      run.logSkipped(S.logUnreadableTimeInRow(index + 2, recordDate))
      return []
    }
    if (content === '') return []
    const id = bulletId || deterministicIdAt(time, `xinguang_${content}`)
    return [{ id, isIdFromText: bulletId === '', ...plainTextToBody(content), time, createTime: time }]
  })
  run.log(S.logToImportFromRows(entries.length, rows.length - entries.length))
  await run.add(entries, (entry) => entry)
}

/**
 * Returns the rows of a CSV export, or undefined if the text isn't an export of the other app. After an opening quotation mark
 * without a closing one, the rows can't be told apart: `onSkipped` is called for them.
 */
function parseXinGuangCsv(text: string, onSkipped: (error: unknown) => void): Row[] | undefined {
  const firstLine = text.slice(0, text.search(/\r?\n|$/))
  const delimiter = delimiters.find((one) => firstLine.split(one).length >= header.length) ?? ','
  const [names, ...rows] = parse(text, {
    delimiter,
    bom: true,
    relax_column_count: true,
    relax_quotes: true,
    skip_empty_lines: true,
    skip_records_with_error: true,
    on_skip: (error) => void onSkipped(error),
  }) as string[][]
  if (!names || header.some((name, at) => names[at]?.trim() !== name)) return undefined
  // Some programs leave out empty cells at the end of a row, so missing cells count as empty.
  return rows.flatMap(([recordDate = '', _, content = '', bulletId = '']) => {
    const row = {
      recordDate: recordDate.trim(),
      content: toUnixLineBreaks(content.trim()),
      bulletId: bulletId.trim(),
    }
    return row.recordDate || row.content ? [row] : []
  })
}
