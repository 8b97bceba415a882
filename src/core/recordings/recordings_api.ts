/** A recording that was interrupted, because the page or the core has ended. */
export interface InterruptedRecording {
  readonly path: string
  /** Length of the recording in whole seconds. */
  readonly duration: number
}

export interface RecordingsApi {
  /** Creates the file of a new recording and returns its path. The audio follows by HTTP, in parts. */
  begin(): Promise<string>
  /** Called when the user has finished or discarded the recording. The file stays. */
  end(): void
  /** Returns the interrupted recording, or null if there is none. It is returned until `end` is called. */
  findInterrupted(): Promise<InterruptedRecording | null>
}
