/** A recording that was broken off, by the end of the page or of the core. */
export interface InterruptedRecording {
  readonly path: string
  /** Whole seconds. */
  readonly duration: number
}

export interface RecordingsApi {
  /** Makes the file of a new recording, and answers its path. Its sound follows by HTTP, piece by piece. */
  begin(): Promise<string>
  /** The person has ended it, or doesn't want it. The file stays. */
  end(): void
  /** What was recorded when something ended in the middle of it; null when nothing did. It is told until `end`. */
  left(): Promise<InterruptedRecording | null>
}
