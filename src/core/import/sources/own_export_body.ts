/*
 * Converts the Markdown of an exported entry into a Quill Delta and a list of media. Lines that
 * show media are first swapped for numbered placeholder images, which survive the Markdown
 * conversion and are then traced back to their media by number. Neighbouring media are gathered
 * into groups on the way. The number is an index into the media list, so that list must keep its
 * order until the conversion is done.
 */
import Delta from 'quill-delta'
import { maxMediaGroupSize } from '#common/editing/apply_media_group_edit.ts'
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
 * The pattern that cuts off the media at the end of the text spells this prefix out again, so both
 * must change together.
 */
const placeholder = 'diary-media:'

interface ShownMedia extends ImportedMedia {
  readonly video?: ArchivedFile
}

/** Returns the video that an export puts next to a live photo. */
function findLivePhotoVideo(path: string, files: FilesByName): ArchivedFile | undefined {
  // The ending is added to the photo's full name: for a.jpg the video is a.jpg.mp4 or, failing
  // that, a.jpg.mov.
  return ['.mp4', '.mov'].map((ending) => files.find(`media/${path}${ending}`)).find(Boolean)
}

/** Returns the media to import. For a live photo these are the photo and its video. */
export const withLivePhotoVideos = (medias: readonly ShownMedia[]): ImportedMedia[] =>
  medias.flatMap(({ video, ...media }) => {
    if (!video) return media
    const { name, position } = media
    // The video shares the position of its photo, so positions aren't unique in the result.
    return [media, { name: fileNameOf(video.path), mediaType: 'video', position, file: video, videoOf: name }]
  })

/** Returns the media that an exported text shows, and the text with placeholders for them. */
export function extractMedias(
  text: string,
  files: FilesByName,
): { medias: ShownMedia[]; textWithPlaceholders: string } {
  const medias: ShownMedia[] = []
  const textWithPlaceholders = text.replace(/^[<!].*$/gm, (line) => {
    const found = readMediaLine(line)
    if (!found) return line
    const { path, mediaType } = found
    const video = mediaType === 'image' ? findLivePhotoVideo(path, files) : undefined
    // Added even if the archive lacks the file, so each placeholder has its entry in the list.
    medias.push({
      name: isWebLink(path) ? path : fileNameOf(path),
      title: found.name,
      mediaType: video ? 'livePhoto' : mediaType,
      position: medias.length,
      file: files.find(`media/${path}`),
      video,
    })
    return `![](${placeholder}${medias.length - 1})`
  })
  return { medias, textWithPlaceholders }
}

/**
 * Reads the text of an exported entry. Media at its end are shown below the text, all others within it. Media that follow each
 * other within the text become a group.
 */
export function parseOwnExportBody(
  text: string,
  files: FilesByName,
): Pick<ImportedEntry, 'event' | 'wordCount' | 'medias' | 'imageCount'> {
  const { medias, textWithPlaceholders } = extractMedias(text, files)
  // Cuts off the placeholders and blank space at the end. "Hi", picture 0, "Yo", picture 1 becomes
  // "Hi", picture 0, "Yo"; picture 1 stays only in `medias`.
  const words = textWithPlaceholders.replace(/(?<![ \n])(?:[ \n]*!\[\]\(diary-media:\d+\))*[ \n]*$/, '')
  // Compares by identity, so it must hold the very objects from `medias`, not copies.
  const inText = new Set<ImportedMedia>()
  const delta = new Delta()
  let group: ImportedMedia[] = []
  // Does nothing for an empty group, so it can be called before any line of text.
  const endGroup = () => {
    const [first] = group
    if (first) delta.insert(createGroup(first, group)).insert('\n')
    group = []
  }
  markdownToQuillDelta(words, (address) => address).eachLine((line, format) => {
    const media = mediaOf(line, medias)
    // Runs before the push, so a medium of another category, or one that finds the group full,
    // starts the next group.
    if (!media || !isSameCategory(media, group[0]) || group.length === maxMediaGroupSize) endGroup()
    if (media) {
      group.push(media)
      inText.add(media)
    } else {
      for (const { insert, attributes } of line.ops) if (insert) delta.insert(insert, attributes)
      // `eachLine` hands over lines without their line break. Quill keeps formats such as headings
      // and lists on that break, so it is put back with its format.
      delta.insert('\n', format)
    }
  })
  endGroup()
  // The last line break isn't counted: "Hi\n" has length 3 and gives 2. A group counts as one
  // character.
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

/**
 * Looks only at the first operation of the line. Text and images with other addresses give
 * undefined and stay in the text.
 */
function mediaOf({ ops: [first] }: Delta, medias: readonly ImportedMedia[]): ImportedMedia | undefined {
  const { image } = (typeof first?.insert === 'object' && first.insert) || {}
  return String(image).startsWith(placeholder)
    ? medias[Number(String(image).slice(placeholder.length))]
    : undefined
}

/**
 * For an empty group `other` is undefined, so the medium is compared with itself and fits.
 */
const isSameCategory = (media: ImportedMedia, other = media) =>
  MediaType.mediaGroupCategory(media.mediaType) === MediaType.mediaGroupCategory(other.mediaType)

function createGroup(first: ImportedMedia, medias: readonly ImportedMedia[]) {
  const mediaType = MediaType.mediaGroupCategory(first.mediaType)
  const group = MediaGroupData.of({ mediaKeys: medias.map(({ name }) => name), mediaType })
  return { 'media-group': MediaGroupData.toJsonText(group) }
}
