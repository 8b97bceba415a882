/*
 * Rebuilds the body of an entry from an exported text and finds its media in the archive. Each
 * media line is first replaced by a mark that holds an index into the list of media, so that it
 * survives the conversion from Markdown as a picture. The converted lines are then walked in
 * order, and marks become media groups while other lines are copied. Films of living photos join
 * the list last, because inserting them earlier would shift the indexes in the marks.
 */
import Delta from 'quill-delta'
import { maxGroupSize } from '#common/editing/arrange_group.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { markdownToQuillDelta } from '#common/markdown/markdown_to_quill_delta.ts'
import { readMediaLine } from '#common/markdown/media_line.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import type { ArchivedFile } from '#core/import/archive/archived_file.ts'
import type { ImportedEntry, ImportedMedia } from '#core/import/imported_entry.ts'
import type { FilesByName } from './files_by_name.ts'

/**
 * The pattern in exportedBody that cuts off marks at the end spells this text out, so both must
 * change together.
 */
const mark = 'diary-media:'

interface ShownMedia extends ImportedMedia {
  readonly film?: ArchivedFile
}

/** The short film that an export puts beside a living photo. */
function filmBeside(path: string, files: FilesByName): ArchivedFile | undefined {
  // The ending follows the full name, as in a.jpg.mp4, and .mp4 wins if both files exist.
  return ['.mp4', '.mov'].map((ending) => files.find(`media/${path}${ending}`)).find(Boolean)
}

/** All that must come into the diary for these. */
export const withLivePhotoVideos = (medias: readonly ShownMedia[]): ImportedMedia[] =>
  medias.flatMap(({ film, ...media }) => {
    if (!film) return media
    const { name, position } = media
    // The film shares the position of its photo and refers to it by name.
    return [media, { name: fileNameOf(film.path), mediaType: 'video', position, file: film, filmOf: name }]
  })

/** The media that lines of an exported text show, and the text with marks in their places. */
export function mediasIn(text: string, files: FilesByName): { medias: ShownMedia[]; marked: string } {
  const medias: ShownMedia[] = []
  const marked = text.replace(/^[<!].*$/gm, (line) => {
    const found = readMediaLine(line)
    if (!found) return line
    const { path, mediaType } = found
    const film = mediaType === 'image' ? filmBeside(path, files) : undefined
    medias.push({
      name: isWebLink(path) ? path : fileNameOf(path),
      title: found.name,
      mediaType: film ? 'livePhoto' : mediaType,
      position: medias.length,
      file: files.find(`media/${path}`),
      film,
    })
    return `![](${mark}${medias.length - 1})`
  })
  return { medias, marked }
}

/** Media that stand at the end lie in the strip below the text, all others within it, those side by side as a group. */
export function exportedBody(
  text: string,
  files: FilesByName,
): Pick<ImportedEntry, 'event' | 'wordCount' | 'medias' | 'imageCount'> {
  const { medias, marked } = mediasIn(text, files)
  // Cuts off the marks at the end, with the blanks around them. In "Hi", mark 0, "you", mark 1,
  // only mark 1 goes, because words follow mark 0. Media that are cut off stay in the list, but
  // not in the text.
  const words = marked.replace(/(?<![ \n])(?:[ \n]*!\[\]\(diary-media:\d+\))*[ \n]*$/, '')
  const inText = new Set<ImportedMedia>()
  const delta = new Delta()
  let group: ImportedMedia[] = []
  const endGroup = () => {
    const [first] = group
    if (first) delta.insert(groupOf(first, group)).insert('\n')
    group = []
  }
  markdownToQuillDelta(words, (address) => address).eachLine((line, format) => {
    const media = mediaOf(line, medias)
    // A group ends at a line without media, at media of another category or when it is full.
    // Without an open group, media is compared with itself and so fits.
    if (!media || !isOfKind(media, group[0]) || group.length === maxGroupSize) endGroup()
    if (media) {
      group.push(media)
      // Holds the same objects as the list, which the lookup by identity below relies on.
      inText.add(media)
    } else {
      for (const { insert, attributes } of line.ops) if (insert) delta.insert(insert, attributes)
      delta.insert('\n', format)
    }
  })
  // Inside the loop a group is only written when a later line ends it, so one that is still open
  // is written here.
  endGroup()
  // The closing line break isn't part of the word count: "Hi" has length 3 in the delta and gives
  // 2. Films aren't in the image count, so a living photo counts once.
  return {
    event: JSON.stringify(delta.ops),
    wordCount: delta.length() - 1,
    imageCount: medias.length,
    medias: withLivePhotoVideos(
      medias.map((media) => {
        const extraInfo = DiaryMediaExtra.of({ name: media.name, isInDiary: inText.has(media) })
        return { ...media, extraInfo }
      }),
    ),
  }
}

function mediaOf({ ops: [first] }: Delta, medias: readonly ImportedMedia[]): ImportedMedia | undefined {
  const { image } = (typeof first?.insert === 'object' && first.insert) || {}
  // For a line without a picture, String gives "undefined", which doesn't start with the mark.
  // "diary-media:3" leads to medias[3].
  return String(image).startsWith(mark) ? medias[Number(String(image).slice(mark.length))] : undefined
}

const isOfKind = (media: ImportedMedia, other = media) =>
  MediaType.mediaGroupCategory(media.mediaType) === MediaType.mediaGroupCategory(other.mediaType)

function groupOf(first: ImportedMedia, medias: readonly ImportedMedia[]) {
  const mediaType = MediaType.mediaGroupCategory(first.mediaType)
  const group = MediaGroupData.of({ mediaKeys: medias.map(({ name }) => name), mediaType })
  return { 'media-group': MediaGroupData.toJsonText(group) }
}
