/** A file that the person chose. Its copy lies where the core can read it, until the core starts anew. */
export type PickedFile = Readonly<{
  path: string
  /** As the person knows it. */
  name: string
  mimeType: string
  size: number
  lastModified: number
}>
