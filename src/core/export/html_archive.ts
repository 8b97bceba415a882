import { basename } from 'node:path'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import { DiaryMood } from '#common/records/entries/diary_mood.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { ExportRun } from './export_run.ts'
import { exportedTags, tagNames } from './exported_tags.ts'
import { livePhotoVideoOf } from './live_photo_video_of.ts'
import { MediaNames } from './media_names.ts'
import { viewerFiles } from './viewer_files.ts'

/** Writes the entries as pages that any browser opens without a network, with all that they show. */
export async function writeHtmlArchive(run: ExportRun): Promise<void> {
  const allTags = await exportedTags(run.db)
  const tags = tagNames(allTags)
  const medias = new MediaNames()
  const moods = new Set<string>()
  const lostMoods = new Set<string>()
  const mediaData = mediaWriter(run, medias)
  const unrecordedData = (path: string) =>
    run.hasUnrecorded(path)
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
  await run.eachEntry((diary) => {
    if (DiaryMood.isAssetsEmoji(diary.mood)) (run.hasFile(diary.mood) ? moods : lostMoods).add(diary.mood)
    const entry = run.told(diary, () =>
      JSON.stringify(entryData(diary, { tags, moods, mediaData, unrecordedData })),
    )
    if (entry) entries.push(entry)
  })
  for (const mood of lostMoods) run.leaveOut(mood)
  const facts = {
    appName: run.appName,
    exportTime: now(),
    exportTimeFormatted: TimeHelper.formatFullTime(now()),
    diaryCount: run.count,
    version: '1.0.0',
  }
  const tagData = allTags.map(({ id, tag }) => ({ id, name: tag, fullTag: tags.get(id) }))
  const files = {
    ...(await viewerFiles(run.appName)),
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
  /** By it the entry's words know it. */
  readonly key: string
}

/** Nothing for a media whose file is missing. */
type WriteMedia = (media: DiaryMedia) => readonly MediaData[]

interface Manner {
  readonly tags: ReadonlyMap<string, string>
  readonly moods: ReadonlySet<string>
  readonly mediaData: WriteMedia
  /** Of a picture that only the text names; nothing for one that doesn't come along. */
  readonly unrecordedData: (path: string) => MediaData | undefined
}

const isOutside = (picture: string) => /^(http|data:)/.test(picture)

/** As the viewer's `Entry` has it. */
function entryData(diary: Diary, { tags, moods, mediaData, unrecordedData }: Manner) {
  const inArchive = (media: DiaryMedia) => mediaData(media)[0]?.path
  const unrecorded = [...new Set(QuillDocumentHelper.embedImages(diary.event))]
    .filter((key) => key !== '' && !isOutside(key) && !findMedia(diary.medias, key))
    .flatMap((path) => unrecordedData(path) ?? [])
  const { id, date, mood, weather, location, star, wordCount, imageCount, createTime, updateTime } = diary
  const isOwnMood = moods.has(mood)
  return {
    id,
    date,
    time: DiaryMapper.datetime(diary),
    delta: QuillDocumentHelper.diaryToDocument(diary.event).map((operation) => {
      const { image } = (typeof operation.insert === 'object' && operation.insert) || {}
      if (typeof image !== 'string' || image === '' || isOutside(image)) return operation
      const media = findMedia(diary.medias, image)
      // Also where its file is missing: no path of this device leaves it.
      const known = media ? inArchive(media) : unrecorded.find(({ key }) => key === image)?.path
      const path = known ?? `data/media/${basename(media?.path ?? image)}`
      return { ...operation, insert: { image: path } }
    }),
    mood: isOwnMood ? `data/mood/${basename(mood)}` : mood,
    moodIsAsset: isOwnMood,
    weather,
    location,
    star,
    medias: [...diary.medias.flatMap(mediaData), ...unrecorded],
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

function mediaWriter(run: ExportRun, names: MediaNames): WriteMedia {
  return (media) => {
    const { path, mediaType: type, extraInfo, duration } = media
    const film = livePhotoVideoOf(media)
    const { width = 0, height = 0 } = extraInfo ?? {}
    const about = { key: mediaKeyOf(media), name: DiaryMedia.title(media), duration, width, height }
    if (isWebLink(path)) return [{ path, type, isRemote: true, ...about }]
    if (!run.hasFile(path)) {
      run.leaveOut(path)
      return []
    }
    const isInDiary = extraInfo?.isInDiary ?? false
    const stored = { path: `data/media/${names.nameOf(path)}`, type, isRemote: false, isInDiary, ...about }
    if (film === undefined) return [stored]
    if (run.hasFile(film)) return [{ ...stored, film: `data/media/${names.nameOf(film)}` }]
    run.leaveOut(film)
    return [stored]
  }
}
