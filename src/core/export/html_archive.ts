import { basename } from 'node:path'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { buildHtmlViewer } from './build_html_viewer.ts'
import type { ExportRun } from './export_run.ts'
import { livePhotoVideoOf } from './live_photo_video_of.ts'
import { readTagsInOrder, tagNamesById } from './tags_to_export.ts'
import { UniqueMediaNames } from './unique_media_names.ts'

/** Writes the entries as web pages, with all media that they show. Any browser can open them without a network. */
export async function writeHtmlArchive(run: ExportRun): Promise<void> {
  const allTags = await readTagsInOrder(run.db)
  const tags = tagNamesById(allTags)
  const medias = new UniqueMediaNames()
  const moods = new Set<string>()
  const missingMoods = new Set<string>()
  const mediaData = mediaWriter(run, medias)
  const pictureWithoutRow = (path: string) =>
    run.hasPictureWithoutRow(path)
      ? {
          path: `data/media/${medias.nameOf(path)}`,
          type: 'image',
          isRemote: false,
          isInDiary: true,
          key: path,
          name: basename(path),
          duration: 0,
          width: 0,
          height: 0,
        }
      : undefined
  const entries: string[] = []
  await run.forEachEntry((diary) => {
    if (DiaryMood.isAssetsEmoji(diary.mood)) (run.hasFile(diary.mood) ? moods : missingMoods).add(diary.mood)
    const entry = run.tryRender(diary, () =>
      JSON.stringify(entryData(diary, { tags, moods, mediaData, pictureWithoutRow })),
    )
    if (entry) entries.push(entry)
  })
  for (const mood of missingMoods) run.logSkipped(mood)
  const facts = {
    appName: S.appName,
    exportTime: now(),
    exportTimeFormatted: TimeHelper.formatFullTime(now()),
    diaryCount: run.count,
    version: '1.0.0',
  }
  const tagData = allTags.map(({ id, tag }) => ({ id, name: tag, fullTag: tags.get(id) }))
  const files = {
    ...(await buildHtmlViewer()),
    'data/diaries.js': `window.DIARY_DATA = [${entries.join(',')}];`,
    'data/tags.js': `window.TAGS_DATA = ${JSON.stringify(tagData)};`,
    'data/config.js': `window.CONFIG_DATA = ${JSON.stringify(facts)};`,
  }
  for (const [name, text] of Object.entries(files)) await run.zip.addText(name, text, run.time)
  await run.addFiles([
    ...[...moods].map((path) => ({ name: `data/mood/${basename(path)}`, path })),
    ...medias.paths.map((path) => ({ name: `data/media/${medias.nameOf(path)}`, path, isForBrowsers: true })),
  ])
}

interface MediaData {
  readonly path: string
  /** Key by which the text of an entry refers to this media file. */
  readonly key: string
}

/** Returns the data of a media file for the exported web pages, or an empty list if the file is missing. */
type WriteMedia = (media: DiaryMedia) => readonly MediaData[]

interface EntryOptions {
  readonly tags: ReadonlyMap<string, string>
  readonly moods: ReadonlySet<string>
  readonly mediaData: WriteMedia
  /**
   * Returns the data of a picture that the text shows, but that has no row in the database. Undefined if the export doesn't
   * contain it.
   */
  readonly pictureWithoutRow: (path: string) => MediaData | undefined
}

const isWebOrDataUrl = (picture: string) => /^(http|data:)/.test(picture)

/** Returns the data of an entry for the exported web pages, as the type `Entry` in `viewer/data.d.ts` describes them. */
function entryData(diary: Diary, { tags, moods, mediaData, pictureWithoutRow }: EntryOptions) {
  const pathInArchive = (media: DiaryMedia) => mediaData(media)[0]?.path
  const picturesWithoutRow = [...new Set(QuillDocumentHelper.embedImages(diary.event))]
    .filter((key) => key !== '' && !isWebOrDataUrl(key) && !findMedia(diary.medias, key))
    .flatMap((path) => pictureWithoutRow(path) ?? [])
  const { id, date, mood, weather, location, star, wordCount, imageCount, createTime, updateTime } = diary
  const isOwnMood = moods.has(mood)
  return {
    id,
    date,
    time: DiaryMapper.datetime(diary),
    delta: QuillDocumentHelper.diaryToDocument(diary.event).map((operation) => {
      const { image } = (typeof operation.insert === 'object' && operation.insert) || {}
      if (typeof image !== 'string' || image === '' || isWebOrDataUrl(image)) return operation
      const media = findMedia(diary.medias, image)
      // The path of a picture is replaced even if its file is missing: an export must not contain paths of this device.
      const newPath = media ? pathInArchive(media) : picturesWithoutRow.find(({ key }) => key === image)?.path
      const path = newPath ?? `data/media/${basename(media?.path ?? image)}`
      return { ...operation, insert: { image: path } }
    }),
    mood: isOwnMood ? `data/mood/${basename(mood)}` : mood,
    moodIsAsset: isOwnMood,
    weather,
    location,
    star,
    medias: [...diary.medias.flatMap(mediaData), ...picturesWithoutRow],
    tags: diary.rels.flatMap(({ tagId }) => tags.get(tagId) ?? []),
    wordCount,
    imageCount,
    createTime,
    updateTime,
    clock: TimeHelper.formatTime(diary.time),
    comments: diary.comments.map(({ comment, createTime, medias }) => ({
      text: comment,
      when: TimeHelper.formatFullTime(createTime),
      medias: medias.flatMap(mediaData),
    })),
  }
}

function mediaWriter(run: ExportRun, names: UniqueMediaNames): WriteMedia {
  return (media) => {
    const { path, mediaType: type, extraInfo, duration } = media
    const video = livePhotoVideoOf(media)
    const { width = 0, height = 0 } = extraInfo ?? {}
    const details = { key: mediaKeyOf(media), name: DiaryMedia.title(media), duration, width, height }
    if (isWebLink(path)) return [{ path, type, isRemote: true, ...details }]
    if (!run.hasFile(path)) {
      run.logSkipped(path)
      return []
    }
    const isInDiary = extraInfo?.isInDiary ?? false
    const stored = { path: `data/media/${names.nameOf(path)}`, type, isRemote: false, isInDiary, ...details }
    if (video === undefined) return [stored]
    if (run.hasFile(video)) return [{ ...stored, video: `data/media/${names.nameOf(video)}` }]
    run.logSkipped(video)
    return [stored]
  }
}
