/** A file that the person chose. Its copy lies where the core can read it, for a day at least. */
export type PickedFile = Readonly<{
  path: string
  /** As the person knows it. */
  name: string
  mimeType: string
  size: number
  lastModified: number
}>
