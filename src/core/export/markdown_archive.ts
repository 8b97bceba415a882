import { basename, extname } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import { inMediaFolder } from '#common/markdown/media_line.ts'
import { DiaryMood } from '#common/records/entries/diary_mood.ts'
import type { ExportFileType, MarkdownExport } from '#common/records/export/export_config.ts'
import { S } from '#common/texts/s.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { entryText } from './entry_text.ts'
import type { ExportRun } from './export_run.ts'
import { exportedTags, tagPaths } from './exported_tags.ts'
import { fileStamp } from './file_stamp.ts'
import { livePhotoVideoOf } from './live_photo_video_of.ts'

/** Writes the entries as Markdown files, each with the media that it shows beside it. */
export async function writeMarkdownArchive(run: ExportRun, wanted: MarkdownExport): Promise<void> {
  const shown = new Set<string>()
  const manner = {
    flavour: wanted.flavour,
    tagWays: tagPaths(await exportedTags(run.db)),
    hasUnrecorded: (path: string) => run.hasUnrecorded(path),
    onShown: (path: string) => void (isWebLink(path) || shown.add(path)),
  }
  /** Each beside its photo, under whose name `import/sources/exported_body.ts` finds it. */
  const films = new Map<string, string>()
  let key: string | undefined
  let day: DayMs | undefined
  let text: string[] = []
  const endFile = async () => {
    if (text.length > 0)
      await run.zip.addText(`${run.appName}_${key || fileStamp()}.md`, text.join(''), run.time)
    text = []
  }
  await run.eachEntry(async (diary) => {
    const own = groupKey(diary.date, wanted.exportFileType)
    const last = own === key ? day : undefined
    const entry = run.told(diary, () => {
      const title = last === undefined ? header(diary.date, own) : headings(last, diary.date)
      return title + entryText(diary, manner)
    })
    if (entry === undefined) return
    if (own !== key) await endFile()
    key = own
    day = diary.date
    text.push(entry)
    for (const media of [diary, ...diary.comments].flatMap(({ medias }) => medias)) {
      const film = livePhotoVideoOf(media)
      if (film) films.set(inMediaFolder(media.path) + extname(film), film)
    }
  })
  await endFile()
  await run.addFiles([
    ...[...shown].map((path) => ({
      name: DiaryMood.isAssetsEmoji(path) ? `mood/${basename(path)}` : `media/${inMediaFolder(path)}`,
      path,
    })),
    ...[...films].map(([name, path]) => ({ name: `media/${name}`, path })),
  ])
}

/** What the files are named after, in the person's language. Entries come in their order, so each group comes as one. */
function groupKey(day: DayMs, type: ExportFileType): string {
  const [year, month] = [DayMs.year(day), `${DayMs.month(day)}${S.month}`]
  if (type === 'oneYearOneFile') return `${year} ${S.year}`
  if (type === 'oneMonthOneFile') return `${year}${S.year}${month}`
  return type === 'oneDayOneFile' ? `${year}${S.year}${month}${DayMs.dayOfMonth(day)}${S.day}` : ''
}

const yearLine = (day: DayMs) => `# ${DayMs.year(day)} ${S.year}\n`
const monthLine = (day: DayMs) => `## ${TimeHelper.formatYM(day)}\n`
const dayLine = (day: DayMs) => `### ${TimeHelper.formatYMD(day)}\n`

const header = (day: DayMs, key: string) =>
  `[TOC]\n\n${key === '' ? yearLine(day) + monthLine(day) : `# ${key}\n`}${dayLine(day)}`

function headings(last: DayMs, day: DayMs): string {
  if (!TimeHelper.isSameYear(last, day)) return yearLine(day) + monthLine(day) + dayLine(day)
  if (!TimeHelper.isSameMonth(last, day)) return monthLine(day) + dayLine(day)
  return last === day ? '' : dayLine(day)
}
