import type { PhrasingContent } from 'mdast'

export type TextFormats = Readonly<Record<string, unknown>>

/** A piece of text that has the same formats throughout, or an image. */
export interface InlineSegment {
  readonly insert: string | TextFormats
  readonly attributes: TextFormats
}

/**
 * Returns the name by which an entry's body refers to the image at an address, or undefined if the entry doesn't have the
 * image.
 */
export type FindImage = (address: string) => string | undefined

/** Returns a function that converts the parsed Markdown of a line to pieces of text with formats, and images. */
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
