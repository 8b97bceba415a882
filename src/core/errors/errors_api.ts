export interface ErrorsApi {
  report(error: ReportedError, fatal?: boolean): void
  /** For what broke the page's own drawing. */
  reportFatalError(details: ReportedError): void
  setCurrentScreen(text: string): void
  /** The error files of the last days. */
  logs(): Promise<ErrorLog[]>
  deleteLogs(): Promise<void>
}

export interface ErrorLog {
  readonly name: string
  readonly path: string
}

export interface ReportedError {
  /** Name and message, as the error writes itself. */
  readonly exception: string
  readonly stack: string
}
