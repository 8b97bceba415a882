import type { PhrasingContent } from 'mdast'

export type Formats = Readonly<Record<string, unknown>>

/** Words that look the same, or a picture. */
export interface Piece {
  readonly insert: string | Formats
  readonly attributes: Formats
}

/** Answers what the body calls the picture behind an address, or nothing for one that the entry doesn't have. */
export type FindPicture = (address: string) => string | undefined

/** Reads what stands within a line. */
export function piecesReader(findPicture: FindPicture) {
  return function piecesOf(nodes: readonly PhrasingContent[], attributes: Formats = {}): Piece[] {
    return nodes.flatMap((node): Piece[] => {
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
          const image = findPicture(node.url)
          return image === undefined ? [] : [{ insert: { image }, attributes: {} }]
        }
        default:
          return []
      }
    })
  }
}
