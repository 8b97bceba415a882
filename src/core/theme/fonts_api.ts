export interface FontsApi {
  /** Where the diary keeps the font file of that name; null when it has none. */
  find(fileName: string): Promise<string | null>
  /** Keeps a picked font file, in place of one of the same name, and answers its name here. */
  add(path: string): Promise<string>
  remove(fileName: string): Promise<void>
}
