import { basename, extname } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import { pathInMediaFolder } from '#common/markdown/media_line.ts'
import type { ExportFileType, MarkdownExportOptions } from '#common/records/export/export_options.ts'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { entryToMarkdown } from './entry_to_markdown.ts'
import type { ExportRun } from './export_run.ts'
import { millisecondStamp } from './file_name_stamps.ts'
import { livePhotoVideoOf } from './live_photo_video_of.ts'
import { readTagsInOrder, tagPathsById } from './tags_to_export.ts'

/** Writes the entries as Markdown files, with all media that they show. */
export async function writeMarkdownArchive(run: ExportRun, wanted: MarkdownExportOptions): Promise<void> {
  const shown = new Set<string>()
  const options = {
    flavour: wanted.flavour,
    tagPaths: tagPathsById(await readTagsInOrder(run.db)),
    hasPictureWithoutRow: (path: string) => run.hasPictureWithoutRow(path),
    onShown: (path: string) => void (isWebLink(path) || shown.add(path)),
  }
  /**
   * Stored paths of live photo videos, by their paths in the archive. A video's path in the archive begins with that of its
   * photo, so that `import/sources/own_export_body.ts` finds it.
   */
  const videos = new Map<string, string>()
  let currentFileName: string | undefined
  let day: CalendarDay | undefined
  let text: string[] = []
  const endFile = async () => {
    if (text.length > 0)
      await run.zip.addText(
        `${S.appName}_${currentFileName || millisecondStamp()}.md`,
        text.join(''),
        run.time,
      )
    text = []
  }
  await run.forEachEntry(async (diary) => {
    const fileName = fileNameOfDay(diary.date, wanted.exportFileType)
    const previousDay = fileName === currentFileName ? day : undefined
    const entry = run.tryRender(diary, () => {
      const title =
        previousDay === undefined ? fileHeader(diary.date, fileName) : headings(previousDay, diary.date)
      return title + entryToMarkdown(diary, options)
    })
    if (entry === undefined) return
    if (fileName !== currentFileName) await endFile()
    currentFileName = fileName
    day = diary.date
    text.push(entry)
    for (const media of [diary, ...diary.comments].flatMap(({ medias }) => medias)) {
      const video = livePhotoVideoOf(media)
      if (video) videos.set(pathInMediaFolder(media.path) + extname(video), video)
    }
  })
  await endFile()
  await run.addFiles([
    ...[...shown].map((path) => ({
      name: DiaryMood.isAssetsEmoji(path) ? `mood/${basename(path)}` : `media/${pathInMediaFolder(path)}`,
      path,
    })),
    ...[...videos].map(([name, path]) => ({ name: `media/${name}`, path })),
  ])
}

/**
 * Returns the name of the Markdown file that contains the entries of this day, in the user's language. It is empty if one file
 * contains all entries. Since the entries are in order, those of a file follow each other.
 */
function fileNameOfDay(day: CalendarDay, type: ExportFileType): string {
  const [year, month] = [CalendarDay.year(day), `${CalendarDay.month(day)}${S.month}`]
  if (type === 'oneYearOneFile') return `${year} ${S.year}`
  if (type === 'oneMonthOneFile') return `${year}${S.year}${month}`
  return type === 'oneDayOneFile' ? `${year}${S.year}${month}${CalendarDay.dayOfMonth(day)}${S.day}` : ''
}

const yearLine = (day: CalendarDay) => `# ${CalendarDay.year(day)} ${S.year}\n`
const monthLine = (day: CalendarDay) => `## ${TimeHelper.formatYM(day)}\n`
const dayLine = (day: CalendarDay) => `### ${TimeHelper.formatYMD(day)}\n`

const fileHeader = (day: CalendarDay, fileName: string) =>
  `[TOC]\n\n${fileName === '' ? yearLine(day) + monthLine(day) : `# ${fileName}\n`}${dayLine(day)}`

function headings(previousDay: CalendarDay, day: CalendarDay): string {
  if (!TimeHelper.isSameYear(previousDay, day)) return yearLine(day) + monthLine(day) + dayLine(day)
  if (!TimeHelper.isSameMonth(previousDay, day)) return monthLine(day) + dayLine(day)
  return previousDay === day ? '' : dayLine(day)
}
