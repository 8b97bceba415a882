import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import { escapeAddress } from './write_inline_markdown.ts'

/**
 * Ways in which exported Markdown shows photos and other media: "plain" uses HTML, which every Markdown reader knows, and
 * "obsidian" a form of the app Obsidian.
 */
export type MarkdownFlavour = 'plain' | 'obsidian'

interface Media {
  readonly path: string
  readonly mediaType: MediaType
  /** Name of a recording or document, as the user knows it. */
  readonly name?: string | undefined
}

/** Returns the path of a stored file within the folder "media" of an export. */
export const pathInMediaFolder = (path: string): string => path.replaceAll('\\', '/').replace(/^\/+/, '')

const escapeBrackets = (text: string) => text.replace(/[[\]\\|]/g, '\\$&')

const floatLeft = ' align=left />'
const clearFloat = '<br clear="left" />'

/**
 * Adds a mark to exported text that ends with floating images, so that the next text is shown below these images and not beside
 * them.
 */
export const addFloatClear = (text: string): string =>
  text.includes(floatLeft) ? `${text}${clearFloat}\n\n` : text

export const removeFloatClears = (text: string): string => text.replaceAll(`\n${clearFloat}\n`, '\n')

const entities: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const characters = Object.fromEntries(Object.entries(entities).map(([sign, entity]) => [entity, sign]))

/**
 * Returns the HTML attribute `title` with the name of a recording or document. Returns an empty string if the file has the same
 * name.
 */
function titleAttribute({ path, mediaType, name = '' }: Media): string {
  const isNamed = MediaType.isFileOrAudio(mediaType) && name !== '' && name !== fileNameOf(path)
  const title = name.replace(/\s+/g, ' ').replace(/[&<>"]/g, (sign) => entities[sign] ?? sign)
  return isNamed ? ` title="${title}"` : ''
}

/**
 * Returns the line that shows a photo or other file in exported text. The exported files are in the folder "media" beside the
 * text.
 */
export function writeMediaLine(media: Media, flavour: MarkdownFlavour): string {
  const { path, mediaType } = media
  const isOnWeb = isWebLink(path)
  const address = isOnWeb
    ? escapeAddress(path)
    : `./media/${escapeAddress(pathInMediaFolder(path).replace(/[%#?]/g, encodeURIComponent))}`
  if (!isOnWeb && flavour === 'obsidian') return `![${escapeBrackets(fileNameOf(path))}|200](${address})`
  switch (mediaType) {
    case 'video':
      return `<video src="${address}" width=200 controls="controls" />`
    case 'audio':
      return `<audio src="${address}"${titleAttribute(media)} controls="controls" />`
    case 'file':
      return `<a href="${address}"${titleAttribute(media)} target="_blank">${path.replace(/[<&]/g, (sign) => `&#${sign.charCodeAt(0)};`)}</a>`
    default:
      return isOnWeb
        ? `![${escapeBrackets(path)}|200](${address})`
        : `<img src="${address}" width=200${floatLeft}`
  }
}

const typeByTag: Readonly<Record<string, MediaType>> = {
  img: 'image',
  video: 'video',
  audio: 'audio',
  a: 'file',
}
const mediaPattern =
  /^(?:<(img|video|audio|a) (?:src|href)="([^"]+)"[^>]*>.*|!\[(?:\\.|[^\]\\])*\|200\]\(([^)]+)\))$/

/** Returns the photo or other file that a line of exported text shows, or undefined if it shows none. */
export function readMediaLine(line: string): Media | undefined {
  const [, tag = '', source, linked] = mediaPattern.exec(line) ?? []
  const address = source ?? linked
  if (address === undefined) return undefined
  const path = isWebLink(address) ? address : tryDecode(address.replace(/^\.\/media\//, ''))
  const title = tag === '' ? undefined : / title="([^"]*)"/.exec(line)?.[1]
  return {
    path,
    mediaType: typeByTag[tag] ?? (isWebLink(path) ? 'image' : pathToMediaType(path)),
    name: title?.replace(/&\w+;/g, (entity) => characters[entity] ?? entity),
  }
}

function tryDecode(address: string): string {
  try {
    return decodeURIComponent(address)
  } catch {
    return address
  }
}
