export interface ErrorsApi {
  report(error: ReportedError, fatal?: boolean): void
  /** Reports an error that has stopped the page from rendering. */
  reportFatalError(details: ReportedError): void
  setCurrentScreen(text: string): void
  /** Returns the files with logged errors, one for each day, newest first. */
  logs(): Promise<ErrorFile[]>
  deleteLogs(): Promise<void>
}

interface ErrorFile {
  readonly name: string
  readonly path: string
}

export interface ReportedError {
  /** Name and message of the error, as `String(error)` returns them. */
  readonly exception: string
  readonly stack: string
}
