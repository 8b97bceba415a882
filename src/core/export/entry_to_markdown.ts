import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { deltaToMd, plainToMd } from '#common/markdown/delta_to_md.ts'
import { addFloatClear, type MarkdownFlavour, writeMediaLine } from '#common/markdown/media_line.ts'
import { type TagPath, writeTagLine } from '#common/markdown/tag_line.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { Weather } from '#common/records/entries/weather.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia } from '#common/records/media/find_media.ts'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

interface TextOptions {
  readonly flavour: MarkdownFlavour
  readonly tagPaths: ReadonlyMap<string, TagPath>
  /** Called with the stored path of each media file and mood picture that the Markdown text shows. */
  readonly onShown: (path: string) => void
  /** Whether the export contains this picture, which has no row in the database, only a reference in the text of an entry. */
  readonly hasPictureWithoutRow: (path: string) => boolean
}

/** Returns an entry as Markdown, without the heading of its day. `import/sources/own_export.ts` reads this format. */
export function entryToMarkdown(
  diary: Diary,
  { flavour, tagPaths, onShown, hasPictureWithoutRow }: TextOptions,
): string {
  const mediaText = (media: Pick<DiaryMedia, 'path' | 'mediaType'> & Partial<Pick<DiaryMedia, 'name'>>) => {
    onShown(media.path)
    return writeMediaLine(media, flavour)
  }
  const mediasText = (medias: readonly DiaryMedia[]) =>
    medias.length > 0 ? `${medias.map((media) => `${mediaText(media)}\n\n`).join('')}\n\n` : ''
  const commentText = ({ comment, createTime, medias }: Comment) => {
    // Every line of a comment is quoted with ">". Otherwise only its first line would look like a comment, and the others like
    // the entry's own text.
    const words = plainToMd(`${TimeHelper.formatFullTime(createTime)}\n${comment}`).replace(/^/gm, '> ')
    return `${words}\n${medias.length > 0 ? '\n' : ''}${addFloatClear(mediasText(medias))}\n\n`
  }

  const inBody = new Set<DiaryMedia>()
  const body = deltaToMd(diary.event, (key) => {
    const media = findMedia(diary.medias, key)
    if (media) inBody.add(media)
    if (media) return mediaText(media)
    return isWebLink(key) || hasPictureWithoutRow(key) ? mediaText({ path: key, mediaType: 'image' }) : ''
  })
  const tags = diary.rels.flatMap(({ tagId }) => {
    const path = tagPaths.get(tagId)
    return path ? [path] : []
  })
  if (DiaryMood.isAssetsEmoji(diary.mood)) onShown(diary.mood)
  const parts = [
    `${facts(diary, flavour)}\n\n`,
    tags.length > 0 ? `**${S.tags}**: ${writeTagLine(tags)}\n\n` : '',
    diary.event === '' ? '' : `${body}\n`,
    mediasText(diary.medias.filter((media) => !inBody.has(media))),
  ]
  return [
    addFloatClear(parts.join('')),
    diary.comments.length > 0 ? `**${S.comment}**\n${diary.comments.map(commentText).join('')}` : '',
    '\n\n\n',
  ].join('')
}

function facts({ time, mood, weather, location }: Diary, flavour: MarkdownFlavour): string {
  const weatherName = Weather.fromName(weather)
  const factText = (name: string, value: string) =>
    value === '' ? '' : `\`${name}: ${value.replaceAll('`', "'")}\` `
  return [
    `${S.time}：\`${TimeHelper.formatTime(time)}\` `,
    DiaryMood.isAssetsEmoji(mood) ? `\`${S.mood}\` \n${moodLine(mood, flavour)}\n\n` : factText(S.mood, mood),
    factText(S.weather, weatherName ? Weather.toWeather(weatherName) : weather),
    factText(S.location, location),
  ].join('')
}

function moodLine(mood: string, flavour: MarkdownFlavour): string {
  const name = fileNameOf(mood)
  return flavour === 'obsidian'
    ? `![${name}|80](./mood/${name})`
    : `<img src="./mood/${name}" width=80 align=left />`
}
