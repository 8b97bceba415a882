export interface UserFontFilesApi {
  /** Returns the path of the stored font file with this name, or null if there is none. */
  find(fileName: string): Promise<string | null>
  /** Stores a picked font file and returns its name. A stored file of the same name is replaced. */
  add(path: string): Promise<string>
  remove(fileName: string): Promise<void>
}
