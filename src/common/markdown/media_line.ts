import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import { address } from './inline_markdown.ts'

/** How exported Markdown shows media. "plain" uses HTML, which every reader knows; Obsidian has a form of its own. */
export type MarkdownFlavour = 'plain' | 'obsidian'

interface Media {
  readonly path: string
  readonly mediaType: MediaType
  /** The name that the user knows, for recordings and documents. */
  readonly name?: string | undefined
}

/** Returns the path of a stored file within the folder "media". */
export const inMediaFolder = (path: string): string => path.replaceAll('\\', '/').replace(/^\/+/, '')

const inBrackets = (text: string) => text.replace(/[[\]\\|]/g, '\\$&')

const atTheSide = ' align=left />'
const end = '<br clear="left" />'

/** Ends the floating images at the end of a text, so that what follows is shown below them and not beside them. */
export const clearFloats = (text: string): string => (text.includes(atTheSide) ? `${text}${end}\n\n` : text)

export const withoutFloatClears = (text: string): string => text.replaceAll(`\n${end}\n`, '\n')

const entities: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const signs = Object.fromEntries(Object.entries(entities).map(([sign, entity]) => [entity, sign]))

/** Returns the title attribute of a recording or document whose name differs from that of its file. */
function titleOf({ path, mediaType, name = '' }: Media): string {
  const isNamed = MediaType.isFileOrAudio(mediaType) && name !== '' && name !== fileNameOf(path)
  const title = name.replace(/\s+/g, ' ').replace(/[&<>"]/g, (sign) => entities[sign] ?? sign)
  return isNamed ? ` title="${title}"` : ''
}

/** Returns the line that shows a file in exported text. Files are in the folder "media" beside the text. */
export function mediaLine(media: Media, flavour: MarkdownFlavour): string {
  const { path, mediaType } = media
  const isOfWeb = isWebLink(path)
  const place = isOfWeb
    ? address(path)
    : `./media/${address(inMediaFolder(path).replace(/[%#?]/g, encodeURIComponent))}`
  if (!isOfWeb && flavour === 'obsidian') return `![${inBrackets(fileNameOf(path))}|200](${place})`
  switch (mediaType) {
    case 'video':
      return `<video src="${place}" width=200 controls="controls" />`
    case 'audio':
      return `<audio src="${place}"${titleOf(media)} controls="controls" />`
    case 'file':
      return `<a href="${place}"${titleOf(media)} target="_blank">${path.replace(/[<&]/g, (sign) => `&#${sign.charCodeAt(0)};`)}</a>`
    default:
      return isOfWeb ? `![${inBrackets(path)}|200](${place})` : `<img src="${place}" width=200${atTheSide}`
  }
}

const byTag: Readonly<Record<string, MediaType>> = { img: 'image', video: 'video', audio: 'audio', a: 'file' }
const written =
  /^(?:<(img|video|audio|a) (?:src|href)="([^"]+)"[^>]*>.*|!\[(?:\\.|[^\]\\])*\|200\]\(([^)]+)\))$/

/** Returns the file that a line of exported text shows, or undefined if it shows none. */
export function readMediaLine(line: string): Media | undefined {
  const [, tag = '', source, linked] = written.exec(line) ?? []
  const place = source ?? linked
  if (place === undefined) return undefined
  const path = isWebLink(place) ? place : decoded(place.replace(/^\.\/media\//, ''))
  const title = tag === '' ? undefined : / title="([^"]*)"/.exec(line)?.[1]
  return {
    path,
    mediaType: byTag[tag] ?? (isWebLink(path) ? 'image' : pathToMediaType(path)),
    name: title?.replace(/&\w+;/g, (entity) => signs[entity] ?? entity),
  }
}

function decoded(place: string): string {
  try {
    return decodeURIComponent(place)
  } catch {
    return place
  }
}
