/** A recording that was interrupted, because the page or the core has ended. */
export interface InterruptedRecording {
  readonly path: string
  /** Length of the recording in whole seconds. */
  readonly duration: number
}

export interface RecordingsApi {
  /** Creates the file of a new recording and returns its path. Then the page sends the audio by HTTP, in parts. */
  begin(): Promise<string>
  /** Must be called when the user has finished or discarded a recording. The file stays. */
  end(): void
  /** Returns the interrupted recording, or null if there is none. It is returned until `end` is called. */
  findInterrupted(): Promise<InterruptedRecording | null>
}
