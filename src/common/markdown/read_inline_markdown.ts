import type { PhrasingContent } from 'mdast'

export type TextFormats = Readonly<Record<string, unknown>>

/** Text with the same formats, or an image. */
export interface InlineSegment {
  readonly insert: string | TextFormats
  readonly attributes: TextFormats
}

/** Returns the name that the body uses for the image at an address, or undefined if the entry doesn't have the image. */
export type FindImage = (address: string) => string | undefined

/** Returns a function that converts the parsed content of a line to text and images with formats. */
export function createInlineMarkdownReader(findImage: FindImage) {
  return function piecesOf(nodes: readonly PhrasingContent[], attributes: TextFormats = {}): InlineSegment[] {
    return nodes.flatMap((node): InlineSegment[] => {
      switch (node.type) {
        case 'text':
        case 'html':
          return [{ insert: node.value, attributes }]
        case 'inlineCode':
          return [{ insert: node.value, attributes: { ...attributes, code: true } }]
        case 'break':
          return [{ insert: '\n', attributes }]
        case 'strong':
          return piecesOf(node.children, { ...attributes, bold: true })
        case 'emphasis':
          return piecesOf(node.children, { ...attributes, italic: true })
        case 'delete':
          return piecesOf(node.children, { ...attributes, strike: true })
        case 'link':
          return piecesOf(node.children, { ...attributes, link: node.url })
        case 'image': {
          const image = findImage(node.url)
          return image === undefined ? [] : [{ insert: { image }, attributes: {} }]
        }
        default:
          return []
      }
    })
  }
}
